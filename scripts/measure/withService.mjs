import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { startService } from '../../service/service.ts';
import { root } from '../processes.mjs';

/** Starts the service with data of its own for as long as `measure` takes. `prepare` fills the data folder before. */
export async function withService({ build = 'web', prepare }, measure) {
  const dataDir = await mkdtemp(path.join(tmpdir(), 'kavel-'));
  try {
    await prepare?.(dataDir);
    const { url, close } = await startService({ port: 0, dataDir, webDir: path.join(root, 'build', build) });
    try {
      return await measure(url);
    } finally {
      await close();
    }
  } finally {
    // On Windows the database can still be open for a while, and then the folder can't go. That spoils no measurement.
    await rm(dataDir, { recursive: true, force: true }).catch(() => {});
  }
}
