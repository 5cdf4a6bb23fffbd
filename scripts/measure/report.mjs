import { statSync } from 'node:fs';
import path from 'node:path';

import { root } from '../processes.mjs';

const limits = { kilobytes: 450, paint: 500, ratio: 1.3 };

/** Prints what was measured beside its limits; true when all of them hold. */
export function judge([empty, ...pages]) {
  const emptyTime = fastest(empty, 'time');
  const figures = pages.map((page) => ({
    name: page.name,
    kilobytes: kilobytes(page),
    paint: fastest(page, 'paint'),
    time: fastest(page, 'time'),
    ratio: page.hasNoRatio ? null : fastest(page, 'time') / emptyTime,
  }));

  printRow('', 'JavaScript', 'first paint', 'usable', '× empty page');
  printRow(empty.name, `${Math.round(kilobytes(empty))} KB`, '', inMs(emptyTime), '');
  for (const { name, time, ...judged } of figures) {
    const mark = (key, text) => (judged[key] > limits[key] ? `✗ ${text}` : text);
    printRow(
      name,
      mark('kilobytes', `${Math.round(judged.kilobytes)} KB`),
      mark('paint', inMs(judged.paint)),
      inMs(time),
      judged.ratio === null ? '' : mark('ratio', judged.ratio.toFixed(2)),
    );
  }
  printRow('At most', `${limits.kilobytes} KB`, inMs(limits.paint), '', `${limits.ratio}`);
  console.log('\nGzipped JavaScript until the page can be used, at 4 times slower CPU; paint on slow 4G.');
  return figures.every((page) => Object.keys(limits).every((key) => page[key] <= limits[key]));
}

/** Frames that a slow phone drops, beside those that it drops with plain cards: what the machine does besides meets both. */
export function printScrolling(lists) {
  const best = (runs, scroll, key) => Math.min(...runs.map((run) => run[scroll][key]));
  console.log();
  printRow('Scrolling', 'first time', 'longest', 'busy', 'again', 'longest', 'busy');
  for (const { name, runs } of lists) {
    const cells = ['first', 'again'].flatMap((scroll) => [
      `${(100 * best(runs, scroll, 'dropped')).toFixed(1)} %`,
      inMs(best(runs, scroll, 'longest')),
      inMs(best(runs, scroll, 'busy')),
    ]);
    printRow(name, ...cells);
  }
  console.log(
    '\nFrames dropped at 4 times slower CPU, the longest pause between two, and how long the page was busy.\nThe aim is 1 % and 50 ms.',
  );
}

/** What a conversation costs with everything in it loaded, beside a short one. */
export function printConversations([short, long]) {
  const keys = ['open', 'scroll', 'write'];
  const best = ({ runs }, key) => Math.min(...runs.map((run) => run[key]));
  console.log();
  printRow('Conversation', 'opens', 'scrolls', 'new message');
  for (const one of [short, long]) printRow(one.name, ...keys.map((key) => inMs(best(one, key))));
  printRow('Ratio', ...keys.map((key) => (best(long, key) / best(short, key)).toFixed(2)));
  console.log(
    '\nAt 4 times slower CPU: from the tap to the messages, the work for a screen, from the tap to the new message.',
  );
}

/** What the service takes for a long life beside a short one. The longer one may take half as much again. */
export function printAnswers(answers) {
  console.log();
  printRow('Answers', 'three years', 'four weeks', 'ratio', 'bytes', 'bytes', 'ratio');
  for (const { name, sides } of answers) {
    const [long, short] = sides;
    const ratio = (key) => (long[key] / short[key]).toFixed(2);
    const times = [`${long.time.toFixed(1)} ms`, `${short.time.toFixed(1)} ms`, ratio('time')];
    printRow(name, ...times, String(long.bytes), String(short.bytes), ratio('bytes'));
  }
}

function printRow(name, ...cells) {
  console.log(name.padEnd(14) + cells.map((cell) => cell.padStart(14)).join(''));
}

const inMs = (time) => `${Math.round(time)} ms`;

/** Whatever else the machine does can only make a load slower, so the fastest one says most about the page. */
const fastest = ({ loads }, key) => Math.min(...loads.map((load) => load[key]));

function kilobytes({ build, loads }) {
  const sizeOf = (script) => statSync(path.join(root, 'build', build, `${script}.gz`)).size;
  return Math.max(...loads.map((load) => load.scripts.reduce((sum, script) => sum + sizeOf(script), 0))) / 1000;
}
