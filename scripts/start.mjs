// npm start: everything from a fresh clone to the running app. Flags such as --fresh go on to the service.
import { runScript, start } from './processes.mjs';
import { installDependencies } from './setup/dependencies.mjs';

runScript(async () => {
  await installDependencies();
  // Only now is there everything that building needs.
  const { buildApp } = await import('./build.mjs');
  await buildApp();
  const service = start(process.execPath, ['--import', 'tsx', 'service/main.ts', ...process.argv.slice(2)], {
    env: { WEB_DIR: 'build/web' },
  });
  service.once('close', (code) => process.exit(code ?? 1));
});
