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
    await rm(dataDir, { recursive: true, force: true });
  }
}
