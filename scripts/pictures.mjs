// npm run pictures: draws the screens at the head of the README anew.
import { run, runScript } from './processes.mjs';
import { installDependencies } from './setup/dependencies.mjs';
import { installSystemTools } from './setup/systemTools.mjs';

runScript(async () => {
  await installDependencies();
  await installSystemTools();
  await run(process.execPath, ['--import', 'tsx', 'scripts/pictures/main.mjs']);
});
