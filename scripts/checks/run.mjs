/*
 * Turns the given names into a choice of checks and starts them as promises chained by their
 * `after` lists, so that those with nothing to wait for run side by side. A name that matches no
 * check is taken as a path below the root and goes to the checks whose `runs` accepts it. A check
 * that throws becomes a failed result, so the others still finish and report.
 */
import { existsSync } from 'node:fs';
import path from 'node:path';

import { root } from '../processes.mjs';
import { checks } from './checks.mjs';

/**
 * Runs the named checks, or all, and gives for each how much of it passed and failed. A file or folder runs the tests
 * in it and no others.
 */
export async function runChecks(names) {
  const files = names.filter((name) => !checks.some((check) => check.name === name));
  const unknown = files.find((name) => !existsSync(path.join(root, name)));
  if (unknown) {
    throw new Error(`No check and no file "${unknown}". There are: ${checks.map((check) => check.name).join(', ')}`);
  }
  const ends = {};
  for (const check of checks) {
    const own = files.filter((file) => check.runs?.(file));
    if (names.length > 0 && !names.includes(check.name) && own.length === 0) continue;
    // A dependency left out of this run is undefined here, and Promise.all doesn't wait for it.
    // Dependencies must stand earlier in `checks`, or they are passed over likewise.
    const others = Promise.all((check.after ?? []).map((name) => ends[name]));
    ends[check.name] = others.then(() => runOne(check, own));
  }
  return Promise.all(Object.values(ends));
}

async function runOne(check, files) {
  const started = Date.now();
  console.log(`  …  ${check.name}`);
  const { passed, failed, output } = await check
    .run(files)
    .catch((error) => ({ passed: 0, failed: 1, output: String(error) }));
  const seconds = Math.round((Date.now() - started) / 1000);
  const tests = passed + failed > 1 ? `${passed} of ${passed + failed} passed, ` : '';
  console.log(`${failed ? '✗ FAILED' : '✓ passed'}  ${check.name} (${tests}${seconds} s)`);
  if (failed) console.log(output.trimEnd().replace(/^/gm, '    '));
  return { passed, failed };
}
