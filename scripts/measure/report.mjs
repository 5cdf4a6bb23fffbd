/*
 * Turns what the measurements have gathered into tables on the console. Each function boils the
 * repeated runs down to one figure, the fastest or the median, and puts a cross before it where it
 * is above a limit. The functions rely on the order in which the measurements list their subjects,
 * such as the long life before the short one. Only `printPages` gives a verdict to its caller; a
 * cross in the other tables is just for the reader.
 */
import { statSync } from 'node:fs';
import path from 'node:path';

import { root } from '../processes.mjs';

/** What is above its limit or aim gets a cross. */
const marked = (text, value, most) => (value > most ? `✗ ${text}` : text);
const inMs = (time) => `${Math.round(time)} ms`;
const inKB = (bytes) => `${Math.round(bytes / 1000)} KB`;
/**
 * Takes a fraction: 0.0213 becomes "2.1 %".
 */
const inPercent = (part) => `${(100 * part).toFixed(1)} %`;

const least = (things, valueOf) => Math.min(...things.map(valueOf));
/**
 * Sorts the new array that `map` makes, so the caller's order stays. Five values give the third;
 * an even count gives the upper of the two in the middle.
 */
const median = (things, valueOf) => things.map(valueOf).sort((a, b) => a - b)[Math.floor(things.length / 2)];

/**
 * Names are padded to 17 characters and cells are set to the right in 13. Cells must be strings
 * already, and a row may have fewer of them than the heads.
 */
function printTable(heads, rows, note) {
  console.log();
  for (const [name, ...cells] of [heads, ...rows]) {
    console.log(name.padEnd(17) + cells.map((cell) => cell.padStart(13)).join(''));
  }
  console.log(note);
}

/** Of scripts, compressed. */
const sizeOf = (build, scripts) =>
  scripts.reduce((sum, script) => sum + statSync(path.join(root, 'build', build, `${script}.gz`)).size, 0);

/**
 * The keys are also the names of the figures in `printPages`, which goes through them for its
 * verdict: a new limit needs a figure of the same name.
 */
const limits = { bytes: 450_000, paint: 500, ratio: 1.3 };

/** True when all pages keep their limits. */
export function printPages(pages) {
  // Whatever else the machine does can only make a load slower, so the fastest one says most about the page.
  const [empty, ...figures] = pages.map(({ build, hasNoRatio, loads, name }) => ({
    name,
    hasNoRatio,
    bytes: Math.max(...loads.map(({ scripts }) => sizeOf(build, scripts))),
    paint: least(loads, ({ paint }) => paint),
    time: least(loads, ({ time }) => time),
  }));
  // The empty page must come first in the list, as the others are divided by its time: 500 ms
  // beside 400 ms is a ratio of 1.25.
  for (const page of figures) page.ratio = page.hasNoRatio ? null : page.time / empty.time;
  printTable(
    ['First load', 'JavaScript', 'first paint', 'usable', '× empty page'],
    [
      [empty.name, inKB(empty.bytes), '', inMs(empty.time)],
      ...figures.map(({ bytes, name, paint, ratio, time }) => [
        name,
        marked(inKB(bytes), bytes, limits.bytes),
        marked(inMs(paint), paint, limits.paint),
        inMs(time),
        ratio === null ? '' : marked(ratio.toFixed(2), ratio, limits.ratio),
      ]),
      ['At most', inKB(limits.bytes), inMs(limits.paint), '', `${limits.ratio}`],
    ],
    'Gzipped JavaScript until the page can be used, at 4 times slower CPU; paint on slow 4G.',
  );
  // Compares the unrounded figures, so 1.304 is shown as 1.30 and still fails. A ratio of null
  // counts as 0 here and passes. The empty page itself isn't checked.
  return figures.every((page) => Object.keys(limits).every((key) => page[key] <= limits[key]));
}

/**
 * `scripts` is held against the compressed files on disk, `bytes` against what came over the line.
 * The two times belong to the quick line and slow 4G, in the order of `measureFirstPost`.
 */
const postAims = { scripts: 490_000, bytes: 560_000, times: [1100, 3000] };

export function printFirstPost(lines) {
  const rows = lines.map(({ name, visits }, index) => {
    const scripts = median(visits, (visit) => sizeOf('web', visit.scripts));
    const bytes = median(visits, (visit) => visit.bytes);
    const time = median(visits, (visit) => visit.time);
    return [
      name,
      marked(inKB(scripts), scripts, postAims.scripts),
      marked(inKB(bytes), bytes, postAims.bytes),
      marked(inMs(time), time, postAims.times[index]),
    ];
  });
  printTable(
    ["Feed's first post", 'JavaScript', 'no pictures', 'readable'],
    [...rows, ['Aim', inKB(postAims.scripts), inKB(postAims.bytes), postAims.times.join(', ')]],
    'Signed in, on a device that has nothing of the app yet, at 4 times slower CPU.',
  );
}

export function printHistory(lives) {
  // The three years come first, as in `LIVES`: 2400 ms beside 1500 ms gives 1.60.
  const [long, short] = lives.map(({ visits }) => median(visits, ({ time }) => time));
  printTable(
    ['First run', ...lives.map(({ name }) => name.toLowerCase()), 'ratio'],
    [['History', inMs(long), inMs(short), marked((long / short).toFixed(2), long / short, 2)]],
    'The same on slow 4G. The aim is a ratio below 2.',
  );
}

/** A slow phone may draw outlines, and has little memory. */
const flickAims = [
  ['Feed', { outlines: 1, elements: 2224, heap: 12e6 }],
  ['… at full speed', { outlines: 0.25, elements: Infinity, heap: Infinity }],
];

/** Beside the frames that are dropped with plain cards: what the machine does besides meets both. */
export function printScrolling({ flicks, lists, manySwipes }) {
  // The longest pause is rounded before it is compared, so 50.4 ms is shown as 50 and gets no
  // cross. Busy time has no aim.
  const cells = ({ busy, dropped, longest }, most = 0.02) => [
    marked(inPercent(dropped), dropped, most),
    marked(inMs(longest), Math.round(longest), 50),
    inMs(busy),
  ];
  // Each figure takes its own minimum, so a row can mix runs: 1 % with 60 ms and 3 % with 40 ms
  // give 1 % and 40 ms.
  const best = (runs, keys) => Object.fromEntries(keys.map((key) => [key, least(runs, (run) => run[key])]));
  // A run holds one set of figures for each way of scrolling; `scroll` names the one to take.
  const swipes = (runs, scroll) =>
    cells(
      best(
        runs.map((run) => run[scroll]),
        ['busy', 'dropped', 'longest'],
      ),
    );
  printTable(
    ['Scrolling', 'first time', 'longest', 'busy', 'again', 'longest', 'busy'],
    lists.map(({ name, runs }) => [name, ...swipes(runs, 'first'), ...swipes(runs, 'again')]),
    'Frames dropped at 4 times slower CPU, the longest pause between two, and how long the page was busy.\n' +
      'The aim is 2 % and 50 ms. "Seen whole" is for somebody who has scrolled to the end before.',
  );

  printTable(
    ['24 swipes', 'down', 'longest', 'busy', 'up', 'longest', 'busy'],
    [['Strength', ...swipes(manySwipes, 'down'), ...swipes(manySwipes, 'up')]],
    'One after the other, without a pause. The aim is 2 % and 50 ms.',
  );

  printTable(
    ['Ten seconds', 'dropped', 'longest', 'busy', 'behind', 'outlines', 'elements', 'heap'],
    flicks.map((runs, index) => {
      // The names come from the first run, so there must be at least one, and whatever a run holds
      // has to be a number. What isn't picked out by name stays in `frames` for `cells`.
      const { behind, elements, heap, outlines, ...frames } = best(runs, Object.keys(runs[0]));
      // The aims are matched by position, so `flicks` must have the feed first and the one at full
      // speed second. An aim of Infinity can't be exceeded and never gives a cross.
      const [name, most] = flickAims[index];
      return [
        name,
        ...cells(frames, 0.01),
        `${Math.max(0, Math.round(behind))} points`,
        marked(inPercent(outlines), outlines, most.outlines),
        marked(`${elements}`, elements, most.elements),
        marked(`${(heap / 1e6).toFixed(1)} MB`, heap, most.heap),
      ];
    }),
    'One flick at 3000 points a second, also without the slower CPU. "Outlines" are posts in sight without picture and\n' +
      'figures. The aim is 1 % and 50 ms; with the slower CPU 12 MB, and at full speed a quarter of outlines.',
  );
}

/** What a conversation costs with everything in it loaded, beside a short one. */
export function printConversations(conversations) {
  const keys = ['open', 'scroll', 'write'];
  // The short conversation comes first here, and the ratio is long by short: 300 ms beside 200 ms
  // gives 1.50.
  const [short, long] = conversations.map(({ runs }) => keys.map((key) => least(runs, (run) => run[key])));
  printTable(
    ['Conversation', 'opens', 'scrolls', 'new message'],
    [
      ...[short, long].map((times, index) => [`${conversations[index].name} messages`, ...times.map(inMs)]),
      ['Ratio', ...long.map((time, index) => (time / short[index]).toFixed(2))],
    ],
    'At 4 times slower CPU: from the tap to the messages, the work for a screen, from the tap to the new message.',
  );
}

/** Less than this nobody notices: a short moment, and what a line carries in one packet. */
const UNNOTICED = { time: 1, bytes: 1400 };

/** What the service takes and sends for a long life beside a short one. */
export function printAnswers(answers) {
  // The plain ratio is shown, but the cross allows for `UNNOTICED`: beside 2 ms the limit is 1.5 *
  // 2 + 1 = 4 ms, so 3.8 ms shows 1.90 without a cross and 4.1 ms gets one.
  const ratio = ([long, short], key, most) =>
    marked((long[key] / short[key]).toFixed(2), long[key], most * short[key] + UNNOTICED[key]);
  printTable(
    ['Answers', 'three years', 'four weeks', 'ratio', 'three years', 'four weeks', 'ratio'],
    answers.map(({ name, sides }) => [
      name,
      ...sides.map(({ time }) => `${time.toFixed(1)} ms`),
      ratio(sides, 'time', 1.5),
      ...sides.map(({ bytes }) => `${bytes} B`),
      ratio(sides, 'bytes', 2),
    ]),
    'The longer life may take half as much time again, and twice the bytes; a millisecond and a packet are nothing.',
  );
}
