// npm test: every check, or only those named: npm test -- types journeys
import { installDependencies } from './setup/dependencies.mjs';
import { installSystemTools } from './setup/systemTools.mjs';
import { runScript } from './processes.mjs';

runScript(async () => {
  const started = Date.now();
  // A setup that throws becomes a single failed result, so the sums below still work and the exit
  // code is 1.
  const results = await setUpAndCheck().catch((error) => {
    console.error(error instanceof Error ? error.message : error);
    return [{ passed: 0, failed: 1 }];
  });
  const sum = (key) => results.reduce((total, result) => total + result[key], 0);
  console.log(`\nAll in ${Math.round((Date.now() - started) / 1000)} s`);
  console.log(`${sum('passed')} passed, ${sum('failed')} failed`);
  process.exit(sum('failed') > 0 ? 1 : 0);
});

async function setUpAndCheck() {
  // If either installation fails, no check runs.
  await Promise.all([installDependencies(), installSystemTools()]);
  // Imported only here because a static import would load before the packages are installed, which
  // fails on a fresh clone if it needs one.
  const { runChecks } = await import('./checks/run.mjs');
  return runChecks(process.argv.slice(2));
}
