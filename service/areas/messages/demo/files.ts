/*
 * Describes the demo media on disk as message attachments and reads their bytes. An attachment
 * carries a public path under /media/demo/, and fileAt turns that path back into a place in the
 * folder, both for measuring the file and for reading it later.
 */
import { readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';

import type { PlainAttachment } from '../records';

const MEDIA = '/media/demo/';
const folder = join(__dirname, '../../../demo/media');

/**
 * Expects a path that begins with MEDIA: "/media/demo/photos/a.jpg" becomes "photos/a.jpg" in the
 * folder.
 */
const fileAt = (path: string) => join(folder, path.slice(MEDIA.length));

/**
 * The empty defaults suit pictures and papers; a voice note overrides them, because "about" is
 * spread last. A missing file throws here already, when its size is taken.
 */
function attachment(place: string, about: Pick<PlainAttachment, 'type' | 'mimeType'> & Partial<PlainAttachment>) {
  const path = MEDIA + place;
  const originalFilename = place.split('/').at(-1)!;
  return {
    originalFilename,
    size: statSync(fileAt(path)).size,
    durationMs: 0,
    waveform: [],
    codec: '',
    path,
    ...about,
  };
}

type Spoken = Pick<PlainAttachment, 'durationMs' | 'waveform'>;

/** Pictures, voice notes and papers that the demo community sends around, by their names in the folder of demo media. */
export const demoFile = {
  photo: (name: string): PlainAttachment => attachment(`photos/${name}.jpg`, { type: 'image', mimeType: 'image/jpeg' }),

  voiceNote(name: 'mia-river-run' | 'ben-knees' | 'coach-tempo'): PlainAttachment {
    // Length and waveform are not worked out from the sound but looked up under the file's name,
    // ending included.
    const about = JSON.parse(readFileSync(join(folder, 'messages/about.json'), 'utf8')) as Record<string, Spoken>;
    const { durationMs, waveform } = about[`${name}.m4a`]!;
    return attachment(`messages/${name}.m4a`, {
      type: 'voice',
      mimeType: 'audio/mp4',
      codec: 'aac',
      durationMs,
      waveform,
    });
  },

  pdf: (name: string): PlainAttachment =>
    attachment(`messages/${name}.pdf`, { type: 'pdf', mimeType: 'application/pdf' }),

  read: ({ path }: PlainAttachment): Buffer => readFileSync(fileAt(path)),
};
