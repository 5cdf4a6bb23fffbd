/*
 * Starts the service as a child process, takes its address from what it prints, and gives back a
 * close function that ends the process and then clears its data.
 */
import { spawn } from 'node:child_process';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';

export interface Service {
  url: string;
  close(): Promise<void>;
}

/** Runs the service as `npm start` does, with fresh data and on a free port. */
export async function runService({ isStrict = false } = {}): Promise<Service> {
  const dataDir = await mkdtemp(path.join(tmpdir(), 'kavel-journeys-'));
  // What stands after process.env wins over the surroundings, while WEB_DIR before it is only a
  // default.
  const service = spawn(process.execPath, ['--import', 'tsx', 'service/main.ts'], {
    env: {
      WEB_DIR: 'build/web',
      ...process.env,
      ...(isStrict && { STRICT: 'on' }),
      DATA_DIR: dataDir,
      DEMO_PASSWORD: '',
      MIA: 'off',
      PORT: '0',
    },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const ended = new Promise<void>((resolve) => service.once('close', () => resolve()));
  const url = await new Promise<string>((resolve, reject) => {
    let said = '';
    service.stdout.on('data', (text) => {
      said += text;
      const address = /http:\/\/\S+/.exec(said);
      if (address) resolve(address[0]);
    });
    service.once('close', () => reject(new Error('The service ended before it was ready')));
  });
  return {
    url,
    async close() {
      service.kill();
      await ended;
      // The process must have ended first, as it could otherwise still write into the directory.
      await rm(dataDir, { recursive: true, force: true });
    },
  };
}
