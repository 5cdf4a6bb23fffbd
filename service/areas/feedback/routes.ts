/*
 * Takes feedback as a multipart form with a message, a screenshot or both. The parts are read in
 * whatever order they come and checked together afterwards. The picture is written before the row
 * that names it, so a failed write leaves no row that points to a missing file.
 */
import { randomUUID } from 'node:crypto';
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

import type { Area } from '../../area';
import { now } from '../../clock';
import { text } from '../../input';
import { pictureType } from '../../media/pictures';
import { Refusal } from '../../refusal';
import { defineTable } from '../../table';

interface Feedback {
  id: string;
  personId: number;
  message: string;
  /** A file in `feedback/` of the data folder. Nobody can load it: screenshots show what is private. */
  screenshot: string | null;
  createdAt: string;
}

export const feedback = defineTable<Feedback>('feedback', String);

const MAX_SCREENSHOT_BYTES = 20 * 1024 * 1024;
const readMessage = text({ max: 1000 });

export const area: Area = {
  routes(app, { data, dataDir }) {
    app.post('/api/feedback/', async (request, reply) => {
      let message = '';
      let picture: Buffer = Buffer.alloc(0);
      for await (const part of request.parts({ limits: { fileSize: MAX_SCREENSHOT_BYTES, files: 1 } })) {
        if (part.type === 'file') picture = await part.toBuffer();
        else if (part.fieldname === 'message') message = readMessage(part.value, 'message').trim();
      }
      // A message of blanks is empty after the trim, and a file of zero bytes counts as no
      // screenshot.
      if (message === '' && picture.length === 0) throw new Refusal(400, 'Write something, or add a screenshot.');

      // The name is made here, with an ending that follows the bytes; a type that isn't recognised
      // gets `.picture`.
      const screenshot = picture.length > 0 ? `${randomUUID()}.${pictureType(picture) ?? 'picture'}` : null;
      if (screenshot) {
        // Only the account that runs the service may open the folder and its files. An existing
        // folder is no error.
        await mkdir(join(dataDir, 'feedback'), { recursive: true, mode: 0o700 });
        await writeFile(join(dataDir, 'feedback', screenshot), picture, { mode: 0o600 });
      }
      const personId = request.viewer.id;
      const { id } = data.table(feedback).insert({ personId, message, screenshot, createdAt: now() });
      return reply.code(201).send({ id });
    });
  },
};
