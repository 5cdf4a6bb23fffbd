/** @jest-environment node */
import { readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

import { newDataDir, testWithFfmpeg } from '../testService';
import { makeFilm } from './video';
import { runVideoTool } from './videoTools';

/**
 * Runs the real `makeFilm` and `runVideoTool` in a new folder for each test, with the input under
 * the name `source`. The first two tests need ffmpeg and look at the finished playlists or the
 * refusal. The last one puts a shell script in ffmpeg's place, so it depends on a Unix shell but
 * on no video tools.
 */
let folder: string;
beforeEach(async () => {
  folder = await newDataDir();
});
afterEach(() => rm(folder, { recursive: true }));

const make = () => makeFilm(folder, [], new AbortController().signal);

testWithFfmpeg('a wide video without sound keeps its shape, gets no larger, and is cut to a minute', async () => {
  // The name `source` has no ending from which ffmpeg could tell the format, hence `-f mp4`.
  const source = ['-f', 'lavfi', '-i', 'color=s=320x180:r=5', '-t', '62', '-f', 'mp4', 'source'];
  await runVideoTool('ffmpeg', ['-v', 'error', ...source], { cwd: folder });
  await make();
  const master = await readFile(join(folder, 'master.m3u8'), 'utf8');
  // The scales 0.75, 0.55 and 0.4 give heights of 135, 99 and 72; `-2` makes the odd ones even,
  // 136 and 100.
  expect(master.match(/\d+x\d+/g)).toEqual(['320x180', '240x136', '176x100', '128x72']);
  const segments = (await readFile(join(folder, '0/index.m3u8'), 'utf8')).match(/(?<=#EXTINF:)[\d.]+/g) ?? [];
  expect(segments.reduce((sum, length) => sum + Number(length), 0)).toBeCloseTo(60);
});

testWithFfmpeg("a playlist is no video: it could name any file of the service's computer", async () => {
  const secret = join(__dirname, '../demo/media/exercises/plank/384p/0.ts');
  await writeFile(join(folder, 'source'), `#EXTM3U\n#EXT-X-TARGETDURATION:3\n#EXTINF:3,\n${secret}\n#EXT-X-ENDLIST\n`);
  await expect(make()).rejects.toThrow('This file is not a video that can be played.');
});

test('what is called off has ended before its caller goes on', async () => {
  const program = join(folder, 'ffmpeg');
  // `exec` lets `sleep` take over the shell's process, so the number in `started` stays the right
  // one.
  await writeFile(program, '#!/bin/sh\necho $$ > started\nexec sleep 60\n', { mode: 0o755 });
  jest.replaceProperty(process, 'env', { ...process.env, FFMPEG_PATH: program });
  const stopping = new AbortController();
  const work = runVideoTool('ffmpeg', [], { cwd: folder, signal: stopping.signal });
  const id = async () => Number(await readFile(join(folder, 'started'), 'utf8').catch(() => 0));
  while (!(await id())) await new Promise((resolve) => setTimeout(resolve, 10));
  const pid = await id();
  stopping.abort();
  await expect(work).rejects.toThrow('aborted');
  // Signal 0 only asks whether the process exists.
  expect(() => process.kill(pid, 0)).toThrow('ESRCH');
});
