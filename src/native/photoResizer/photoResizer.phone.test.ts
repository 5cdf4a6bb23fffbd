import { photoResizer } from './index';

const mockHeld = new Set<string>();
jest.mock('expo-image-manipulator', () => {
  const hold = <Held extends object>(name: string, held: Held) => {
    mockHeld.add(name);
    return { ...held, release: () => mockHeld.delete(name) };
  };
  const imageOf = (size: { width: number; height: number }) =>
    hold(`${size.width} × ${size.height}`, {
      ...size,
      saveAsync: async ({ format, compress }: { format: string; compress: number }) => ({
        uri: `file:///cache/${compress}.${format}`,
        ...size,
      }),
    });
  return {
    SaveFormat: { JPEG: 'jpeg' },
    ImageManipulator: {
      manipulate() {
        let size = { width: 3024, height: 4032 };
        return hold('work', {
          resize(next: typeof size) {
            size = next;
            return this;
          },
          renderAsync: async () => imageOf(size),
        });
      },
    },
  };
});

test("a camera's HEIC becomes a small JPEG, and nothing of it stays in memory", async () => {
  const photo = await photoResizer.resize('file:///cache/IMG_1.HEIC', { longestSide: 2048, quality: 0.85 });
  expect(photo).toEqual({ uri: 'file:///cache/0.85.jpeg', width: 1536, height: 2048 });
  expect([...mockHeld]).toEqual([]);
});
