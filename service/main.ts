/*
 * Starts the service from environment variables and the command line, says where it runs, and
 * closes it on a signal. Settings are checked before the start, and errors of the start or of
 * closing end in `fail`, with exit code 1.
 */
import { join } from 'node:path';

import { DEMO_PASSWORD, startService } from './service';
import { hasVideoTools } from './media/videoTools';

const { env } = process;

function numberFrom(name: string, min: number, max: number): number | undefined {
  // An empty variable counts as unset: `PORT=` gives 4000, while `PORT=abc` becomes NaN and is
  // refused below.
  if (!env[name]) return undefined;
  const value = Number(env[name]);
  if (Number.isInteger(value) && value >= min && value <= max) return value;
  throw new Error(`${name} must be a whole number from ${min} to ${max}, not "${env[name]}".`);
}

async function main(): Promise<void> {
  // `??` keeps a 0, with which the system picks a free port; the address printed below therefore
  // comes from the service.
  const port = numberFrom('PORT', 0, 65_535) ?? 4000;
  const demoPassword = env.DEMO_PASSWORD || DEMO_PASSWORD;
  const service = await startService({
    port,
    demoPassword,
    dataDir: env.DATA_DIR || 'data',
    webDir: env.WEB_DIR || join(__dirname, '../build/web'),
    accessTokenSeconds: numberFrom('ACCESS_TOKEN_SECONDS', 1, 86_400),
    fresh: process.argv.includes('--fresh'),
    mia: env.MIA !== 'off',
    strict: env.STRICT === 'on',
  }).catch((error: NodeJS.ErrnoException) => {
    if (error.code !== 'EADDRINUSE') throw error;
    throw new Error(`Port ${port} is in use. Stop what runs there, or choose another: PORT=${port + 1} npm start`);
  });

  console.log(`Kavel runs at ${service.url}`);
  console.log(`Sign in as ana, ben or coach with the password "${demoPassword}".`);

  let ending = false;
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) {
    process.on(signal, () => {
      // A second signal must not close the service again while the first is still at it.
      if (ending) return;
      ending = true;
      service.close().then(
        () => process.exit(0),
        (error: Error) => fail(error),
      );
    });
  }

  // Asked only after the start, since the service also runs without these tools.
  if (!(await hasVideoTools())) {
    console.log('ffmpeg is missing: uploaded videos stay as they come, without streams and smaller sizes.');
  }
}

function fail(error: Error): void {
  console.error(error.message);
  process.exit(1);
}

main().catch(fail);
