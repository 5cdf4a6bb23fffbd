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

/** How soon somebody who is signed in reads the first post, and what they have loaded by then. */
export function printFirstPost(lines) {
  const median = (visits, valueOf) => visits.map(valueOf).sort((a, b) => a - b)[Math.floor(visits.length / 2)];
  console.log();
  printRow('First post', 'JavaScript', 'no pictures', 'readable');
  for (const { name, visits } of lines) {
    const scripts = median(visits, (visit) => sizeOf('web', visit.scripts));
    const bytes = median(visits, (visit) => visit.bytes);
    const time = median(visits, (visit) => visit.time);
    printRow(name, `${Math.round(scripts / 1000)} KB`, `${Math.round(bytes / 1000)} KB`, inMs(time));
  }
  printRow('Aim', '490 KB', '560 KB', '1100, 3000 ms');
  console.log('\nMedians at 4 times slower CPU, on a device that has nothing of the app yet.');
}

/** Ten seconds of flicking through the feed. */
export function printFlicks(flicks) {
  const best = (key) => Math.min(...flicks.map((flick) => flick[key]));
  console.log();
  printRow('Long flick', 'dropped', 'longest', 'behind', 'elements', 'heap');
  printRow(
    'Feed',
    `${(100 * best('dropped')).toFixed(1)} %`,
    inMs(best('longest')),
    `${Math.max(0, Math.round(best('behind')))} points`,
    `${best('elements')}`,
    `${Math.round(best('heap') / 1e6)} MB`,
  );
  console.log('\nAt 4 times slower CPU and 3000 points a second. The aim is 1 %, 50 ms, 0 points and 12 MB.');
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

/** Of scripts, compressed. */
const sizeOf = (build, scripts) =>
  scripts.reduce((sum, script) => sum + statSync(path.join(root, 'build', build, `${script}.gz`)).size, 0);

const kilobytes = ({ build, loads }) => Math.max(...loads.map(({ scripts }) => sizeOf(build, scripts))) / 1000;
