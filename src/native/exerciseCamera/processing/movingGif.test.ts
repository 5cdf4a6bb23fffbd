import { keepChanges } from './movingGif';

const UNCHANGED = 9;

test('a frame leaves out noise, and takes in what changes slowly as soon as that can be seen', () => {
  const shown = new Uint8ClampedArray([100, 100, 100, 255, 50, 50, 50, 255]);
  const frames = [101, 104, 107, 110, 113].map((grey) => {
    const colors = new Uint8Array([1, 2]);
    // One pixel gets lighter, the other one only flickers.
    keepChanges(colors, new Uint8ClampedArray([grey, grey, grey, 255, 50 + (grey % 2), 50, 50, 255]), shown, UNCHANGED);
    return [...colors];
  });
  expect(frames).toEqual([
    [UNCHANGED, UNCHANGED],
    [UNCHANGED, UNCHANGED],
    [UNCHANGED, UNCHANGED],
    [1, UNCHANGED],
    [UNCHANGED, UNCHANGED],
  ]);
});
