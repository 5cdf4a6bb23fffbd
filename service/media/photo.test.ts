/** @jest-environment node */
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import { testWithFfmpeg } from '../testService';
import { keepPhoto } from './photo';
import { runVideoTool } from './videoTools';

/**
 * New for each test; it holds the source pictures and also serves as the upload folder.
 */
let folder: string;
beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'kavel-photo-'));
});
afterEach(() => rm(folder, { recursive: true }));

/** "Left side down", as a phone held upright writes it, and something that must not get out. */
const EXIF = Buffer.from(
  'Exif\0\0MM\0\x2a\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0\x06\0\0\0\0\0\0N 41 52 GPS',
  'latin1',
);

const bicycle = join(__dirname, '../demo/media/photos/bicycle-wall.jpg');

/**
 * Writes a copy of the JPEG with `EXIF` as a segment of its own, right behind the two bytes that
 * open the file.
 */
async function asPhoneWritesIt(source: string): Promise<string> {
  const jpeg = await readFile(source);
  // JPEG counts the two length bytes themselves: 43 bytes of `EXIF` give 45, written high byte
  // first as 0 and 45.
  const length = EXIF.length + 2;
  const segment = Buffer.concat([Buffer.from([0xff, 0xe1, length >> 8, length & 0xff]), EXIF]);
  const file = join(folder, 'sideways.jpg');
  await writeFile(file, Buffer.concat([jpeg.subarray(0, 2), segment, jpeg.subarray(2)]));
  return file;
}

const kept = (file: string) => readFile(join(folder, 'photos', file));

testWithFfmpeg('a photo is kept upright, as wide as phones show it, and without its place', async () => {
  const large = join(folder, 'large.jpg');
  await runVideoTool('ffmpeg', ['-v', 'error', '-i', bicycle, '-vf', 'scale=2400:1600', large]);
  const photo = await keepPhoto(await asPhoneWritesIt(large), folder);
  // Turned upright, 2400 by 1600 becomes 1600 by 2400; at a width of 1080 the height is 2400 ×
  // 1080 / 1600 = 1620. Without the turn it would be 720.
  expect(photo).toMatchObject({ width: 1080, height: 1620 });
  expect((await kept(photo.file)).includes('GPS')).toBe(false);
});

test('without ffmpeg it keeps its size, and still loses its place', async () => {
  const known = process.env.FFMPEG_PATH;
  // Names a file that isn't in the new folder, so no ffmpeg can be found there.
  process.env.FFMPEG_PATH = join(folder, 'ffmpeg');
  try {
    const { file } = await keepPhoto(await asPhoneWritesIt(bicycle), folder);
    expect((await kept(file)).includes('GPS')).toBe(false);
  } finally {
    // Assigning undefined would leave the text "undefined" in the environment.
    if (known === undefined) delete process.env.FFMPEG_PATH;
    else process.env.FFMPEG_PATH = known;
  }
});
