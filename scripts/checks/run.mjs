import { checks } from './checks.mjs';

/** Runs the named checks, or all, and gives for each how much of it passed and failed. */
export async function runChecks(names) {
  const unknown = names.filter((name) => !checks.some((check) => check.name === name));
  if (unknown.length > 0) {
    throw new Error(`No check "${unknown[0]}". There are: ${checks.map((check) => check.name).join(', ')}`);
  }
  const chosen = checks.filter((check) => names.length === 0 || names.includes(check.name));
  const ends = {};
  for (const check of chosen) {
    const others = Promise.all((check.after ?? []).map((name) => ends[name]));
    ends[check.name] = others.then(() => runOne(check));
  }
  return Promise.all(Object.values(ends));
}

async function runOne(check) {
  const started = Date.now();
  console.log(`  …  ${check.name}`);
  const { passed, failed, output } = await check
    .run()
    .catch((error) => ({ passed: 0, failed: 1, output: String(error) }));
  const seconds = Math.round((Date.now() - started) / 1000);
  const tests = passed + failed > 1 ? `${passed} of ${passed + failed} passed, ` : '';
  console.log(`${failed ? '✗ FAILED' : '✓ passed'}  ${check.name} (${tests}${seconds} s)`);
  if (failed) console.log(output.trimEnd().replace(/^/gm, '    '));
  return { passed, failed };
}
