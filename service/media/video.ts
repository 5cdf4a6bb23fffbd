import { copyFile, open, rm } from 'node:fs/promises';
import { join } from 'node:path';

import { FILM_FILES, type FilmFile } from './film';
import { hasVideoTools, runVideoTool } from './videoTools';

/** The name of an uploaded video, which stays beside the film until that is known to be kept. */
export const SOURCE = 'source';

const MAX_SECONDS = 60;
/** Of the shorter side. */
const MAX_PIXELS = 720;
/**
 * The variants of the stream: the part of the full size, and the most kilobits a second. Players begin with the first,
 * and phones may keep that one alone: with less than the full size films would turn soft.
 */
const VARIANTS = [
  { scale: 1, kilobits: 3000 },
  { scale: 0.75, kilobits: 1600 },
  { scale: 0.55, kilobits: 800 },
  { scale: 0.4, kilobits: 400 },
];
const FULL_SIZE = 0;
/** Playlists count as videos for ffmpeg as well, and it would read whatever files and addresses they name. */
const ONLY_VIDEOS = ['-format_whitelist', 'mov,matroska'];

/** What is wrong with an uploaded file, in words for its owner. */
export class VideoProblem extends Error {}

/**
 * Makes of the uploaded video in `folder` what phones play: a stream in several sizes, an MP4, and the pictures that
 * weren't `given`. Without ffmpeg an MP4 stays as it came. What an interrupted call left is made anew.
 */
export async function makeFilm(folder: string, given: FilmFile[], signal: AbortSignal): Promise<FilmFile[]> {
  const canConvert = await hasVideoTools();
  if (canConvert) {
    await makeStream(folder, signal);
    await makePictures(folder, given, signal);
  } else {
    await keepMp4(folder);
  }
  return canConvert ? [...FILM_FILES] : ['video.mp4', ...given];
}

export const deleteSource = (folder: string) => rm(join(folder, SOURCE), { force: true });

async function keepMp4(folder: string): Promise<void> {
  const file = await open(join(folder, SOURCE));
  const { buffer } = await file.read(Buffer.alloc(12), 0, 12, 0).finally(() => file.close());
  if (buffer.toString('latin1', 4, 8) !== 'ftyp') throw new VideoProblem('This file is not an MP4 video.');
  await copyFile(join(folder, SOURCE), join(folder, 'video.mp4'));
}

async function makeStream(folder: string, signal: AbortSignal): Promise<void> {
  const hasSound = await checkTracks(folder, signal);
  const resized = (factor: string | number) => `scale='trunc(iw*${factor}/2)*2':-2`;
  const filters = [
    `[0:V:0]${resized(`min(1,${MAX_PIXELS}/min(iw,ih))`)},split=${VARIANTS.length}${VARIANTS.map((_, i) => `[s${i}]`).join('')}`,
    ...VARIANTS.map(({ scale }, i) => `[s${i}]${resized(scale)}[v${i}]`),
  ];
  const variants = VARIANTS.map(({ kilobits }, i) => ({
    map: ['-map', `[v${i}]`, ...(hasSound ? ['-map', '0:a:0'] : [])],
    rate: [`-maxrate:v:${i}`, `${kilobits}k`, `-bufsize:v:${i}`, `${kilobits * 2}k`],
    tracks: hasSound ? `v:${i},a:${i}` : `v:${i}`,
  }));
  await ffmpeg(folder, signal, [
    [...ONLY_VIDEOS, '-t', `${MAX_SECONDS}`, '-i', SOURCE, '-filter_complex', filters.join(';')],
    variants.flatMap(({ map }) => map),
    ['-c:v', 'libx264', '-preset', 'veryfast', '-crf', '24', '-pix_fmt', 'yuv420p', '-fpsmax', '30'],
    variants.flatMap(({ rate }) => rate),
    ['-c:a', 'aac', '-b:a', '96k', '-ac', '2', '-ar', '48000'],
    // Where, when and with which phone it was recorded is nobody's business.
    ['-map_metadata', '-1'],
    // Each segment begins with a whole picture, so that a player can change to another variant there.
    ['-force_key_frames', 'expr:gte(t,n_forced*3)', '-sc_threshold', '0', '-hls_time', '3'],
    ['-f', 'hls', '-hls_playlist_type', 'vod', '-hls_flags', 'independent_segments'],
    ['-var_stream_map', variants.map(({ tracks }) => tracks).join(' ')],
    ['-master_pl_name', 'master.m3u8', '-hls_segment_filename', '%v/%d.ts', '%v/index.m3u8'],
  ]);
  await ffmpeg(folder, signal, [
    ['-i', `${FULL_SIZE}/index.m3u8`, '-c', 'copy', '-movflags', '+faststart', 'video.mp4'],
  ]);
}

async function makePictures(folder: string, given: FilmFile[], signal: AbortSignal): Promise<void> {
  const picture = ['-frames:v', '1', '-q:v', '4'];
  if (!given.includes('thumb.jpg')) {
    await ffmpeg(folder, signal, [['-i', 'video.mp4', '-vf', 'thumbnail', ...picture, 'thumb.jpg']]);
  }
  await ffmpeg(folder, signal, [
    ['-i', 'thumb.jpg'],
    ['-vf', 'scale=320:-2', ...picture, 'thumb-medium.jpg'],
    ['-vf', 'scale=160:-2', ...picture, 'thumb-small.jpg'],
  ]);
  if (!given.includes('preview.gif')) {
    const colours = 'split[a][b];[a]palettegen=max_colors=64[colours];[b][colours]paletteuse=dither=none';
    const moving = `fps=10,scale=200:-2,${colours}`;
    await ffmpeg(folder, signal, [['-t', '3', '-i', 'video.mp4', '-vf', moving, 'preview.gif']]);
  }
}

/** Refuses what is no video, and says whether it has sound. */
async function checkTracks(folder: string, signal: AbortSignal): Promise<boolean> {
  const wanted = ['-show_entries', 'stream=codec_type:stream_disposition=attached_pic', '-of', 'csv=p=0'];
  const found = await runVideoTool('ffprobe', ['-v', 'error', ...ONLY_VIDEOS, ...wanted, SOURCE], {
    cwd: folder,
    signal,
  }).catch(() => '');
  signal.throwIfAborted();
  // A song with a cover has a picture that is marked with 1.
  if (!found.includes('video,0')) throw new VideoProblem('This file is not a video that can be played.');
  return found.includes('audio');
}

function ffmpeg(cwd: string, signal: AbortSignal, args: string[][]): Promise<string> {
  return runVideoTool('ffmpeg', ['-v', 'error', '-nostdin', '-y', ...args.flat()], { cwd, signal });
}
