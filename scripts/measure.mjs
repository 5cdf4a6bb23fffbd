// npm run measure: is the first load still small and quick? Compares with an empty page of the same stack.
import { run, runScript } from './processes.mjs';
import { installDependencies } from './setup/dependencies.mjs';
import { installSystemTools } from './setup/systemTools.mjs';

runScript(async () => {
  await installDependencies();
  await installSystemTools();
  await run(process.execPath, ['--import', 'tsx', 'scripts/measure/main.mjs']);
});
