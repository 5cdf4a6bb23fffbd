import { mkdir, readFile, rm } from 'node:fs/promises';
import path from 'node:path';

import { buildApp } from '../build.mjs';
import { root, runQuietly, tools } from '../processes.mjs';
import { checkAndroidProject } from './androidProject.mjs';

const reports = path.join(root, 'build/reports');

const isJourney = (file) => /^(\.\/)?journeys\b/.test(file);
const isForPhone = (file) => /^(\.\/)?phone\b|\.phone\.test\./.test(file);

/**
 * `after` names checks of the list that end first: types and lint keep a core or two busy each, and the unit tests all
 * others. `runs` says which files a check can run alone.
 */
export const checks = [
  { name: 'types', run: types },
  { name: 'lint', run: lint },
  { name: 'browser-build', run: () => buildApp().then(() => ({ passed: 1, failed: 0 })) },
  {
    name: 'unit',
    run: unitTests,
    runs: (file) => !isJourney(file) && !isForPhone(file),
    after: ['browser-build'],
  },
  { name: 'phone', run: phoneTests, runs: isForPhone, after: ['browser-build'] },
  { name: 'journeys', run: journeys, runs: isJourney, after: ['unit'] },
  {
    name: 'android',
    run: () => single(tools.expo, 'export', '--platform', 'android', '--output-dir', 'build/android'),
    after: ['browser-build'],
  },
  { name: 'android-project', run: checkAndroidProject },
];

/** For programs that share the processor: their helping threads would take more of it than they save. */
const alone = ['--single-threaded'];

const node = (args, env) => runQuietly(process.execPath, args, { env: { EXPO_NO_TELEMETRY: '1', ...env } });

/** A check that counts as one. */
async function single(...args) {
  const { code, output } = await node(args);
  return { passed: code === 0 ? 1 : 0, failed: code === 0 ? 0 : 1, output };
}

/** Also with what a phone knows, in place of the browser. */
function types() {
  const program = [...alone, tools.typescript];
  return together([...program, '--noEmit'], [...program, '--project', 'phone/tsconfig.json']);
}

function lint() {
  return together([tools.eslint, '.', '--max-warnings', '0'], [tools.prettier, '--check', '.', '--log-level', 'warn']);
}

/** One check of several programs. */
async function together(...programs) {
  const results = await Promise.all(programs.map((args) => node(args)));
  const failed = results.some(({ code }) => code !== 0);
  return { passed: failed ? 0 : 1, failed: failed ? 1 : 0, output: results.map(({ output }) => output).join('\n') };
}

function unitTests(files) {
  return jest('unit.json', files);
}

function phoneTests(files) {
  return jest('phone.json', ['--config', 'phone/jest.config.js', ...files]);
}

async function jest(reportName, args) {
  const report = await freshReport(reportName);
  const { code, output } = await node([...alone, tools.jest, '--ci', '--json', '--outputFile', report, ...args]);
  const found = await readReport(report);
  // The output also has what passing tests log, by the hundred lines.
  const reasons = found?.testResults.flatMap(({ name, status, message }) =>
    status === 'failed' ? `${path.relative(root, name)}\n${message}` : [],
  );
  return count(
    code,
    reasons?.join('\n') || output,
    found?.numPassedTests,
    (found?.numFailedTests ?? 0) + (found?.numRuntimeErrorTestSuites ?? 0),
  );
}

async function journeys(files) {
  await buildApp();
  const report = await freshReport('journeys.json');
  const { code, output } = await node([tools.playwright, 'test', '--quiet', '--reporter=list,json', ...files], {
    PLAYWRIGHT_JSON_OUTPUT_FILE: report,
  });
  const { stats } = (await readReport(report)) ?? {};
  return count(code, output.replace(/^ +✓.*\n/gm, ''), stats?.expected, (stats?.unexpected ?? 0) + (stats?.flaky ?? 0));
}

/** A run that broke off, or ended badly without naming a test, counts as one failure more. */
function count(code, output, passed = 0, failed = 0) {
  const brokeOff = failed === 0 && (code !== 0 || passed === 0);
  return { passed, failed: brokeOff ? 1 : failed, output };
}

async function freshReport(name) {
  await mkdir(reports, { recursive: true });
  const file = path.join(reports, name);
  await rm(file, { force: true });
  return file;
}

const readReport = (file) => readFile(file, 'utf8').then(JSON.parse, () => undefined);
