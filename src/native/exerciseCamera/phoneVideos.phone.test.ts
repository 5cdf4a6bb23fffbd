import { Image } from 'react-native';

import { storedFiles } from '@/native/files/fake';

import { cutPhoneVideo, keepPhoneRecording } from './phoneVideos';

const SOURCE = 'file:///documents/set.mp4';
let frame = { width: 1280, height: 720 };
let asked: Record<string, object>;

/**
 * What FFmpeg 7 took when it was given the library's own arguments for a phone's film: upright, with sound and uneven
 * frames. It refuses `frameRate`, whose `-r` contradicts the `-fps_mode vfr` that the library always adds.
 */
const mockTried: Record<string, string[]> = {
  trim: ['startTime', 'endTime'],
  compress: ['bitrate', 'width', 'height'],
  toGif: ['fps', 'width', 'endTime'],
  getFrameAt: ['time', 'maxWidth', 'maxHeight'],
};

jest.mock('react-native-video-trim', () => {
  const { storedFiles: files } = jest.requireActual('@/native/files/fake');
  // As the library does it: a path, named after the second.
  const make = (name: string, ending: string) => async (from: string, options: object) => {
    const untried = Object.keys(options ?? {}).filter((option) => !mockTried[name]!.includes(option));
    if (!files.has(from) || untried.length) throw new Error(`rc 1 ${untried}\n<a page of words>`);
    mockAsked(name, options);
    files.set(`file:///cache/trimmedVideo_1.${ending}`, new Uint8Array(1));
    return { outputPath: `/cache/trimmedVideo_1.${ending}` };
  };
  return {
    trim: make('trim', 'mp4'),
    compress: make('compress', 'mp4'),
    getFrameAt: make('getFrameAt', 'jpg'),
    toGif: make('toGif', 'gif'),
    isValidFile: async () => ({ duration: 4000 }),
  };
});
const mockAsked = (name: string, options: object) => (asked[name] = options);

beforeEach(() => {
  asked = {};
  storedFiles.clear();
  storedFiles.set(SOURCE, new Uint8Array(3));
  jest.spyOn(Image, 'getSize').mockImplementation((async () => frame) as never);
});

test.each([
  ['a wide one of a better camera', { width: 1920, height: 1080 }, { height: 720 }],
  ['an upright one', { width: 1080, height: 1920 }, { width: 720 }],
  ['a small one', { width: 640, height: 360 }, {}],
])('cuts %s into a video, a picture and a moving preview', async (_, size, limit) => {
  frame = size;
  const steps: string[] = [];
  const made = await cutPhoneVideo(SOURCE, 1.5, 6, { onStep: (step) => steps.push(step) });
  expect([...storedFiles.keys()].sort()).toEqual([SOURCE, ...Object.values(made)].sort());
  expect(asked.trim).toMatchObject({ startTime: 1500, endTime: 6000 });
  expect(asked.compress).toEqual({ bitrate: 3_000_000, ...limit });
  expect([...new Set(steps)]).toEqual(['processing', 'thumbnail', 'preview']);
});

test('says in words that a video could not be cut, and leaves nothing of it', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  await expect(cutPhoneVideo('file:///gone.mp4', 0, 1)).rejects.toThrow("This phone couldn't prepare the video");
  expect([...storedFiles.keys()]).toEqual([SOURCE]);
});

test('takes a recording over from the camera’s own folder', async () => {
  storedFiles.set('file:///cache/Camera/a.mp4', new Uint8Array(3));
  const kept = await keepPhoneRecording('file:///cache/Camera/a.mp4');
  expect(kept).toMatchObject({ durationMs: 4000, uri: expect.stringMatching(/documents\/exercise-videos\/.*mp4$/) });
  expect([...storedFiles.keys()].sort()).toEqual([SOURCE, kept.uri, kept.thumbnailUri].sort());
});
