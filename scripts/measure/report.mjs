import { statSync } from 'node:fs';
import path from 'node:path';

import { root } from '../processes.mjs';

const limits = { kilobytes: 450, paint: 500, ratio: 1.3 };

/** Prints what was measured beside its limits; true when all of them hold. */
export function judge([empty, ...pages]) {
  const emptyTime = median(empty.loads, (load) => load.time);
  const rows = [empty, ...pages].map((page) => {
    const time = median(page.loads, (load) => load.time);
    return {
      name: page.name,
      kilobytes: median(page.loads, (load) => zippedKilobytes(page.build, load.scripts)),
      paint: median(page.loads, (load) => load.paint),
      time,
      ratio: time / emptyTime,
    };
  });

  const columns = (...cells) =>
    console.log(cells.map((cell, index) => (index ? cell.padStart(16) : cell.padEnd(14))).join(''));
  const mark = (value, limit, text) => `${value > limit ? '✗ ' : ''}${text}`;
  columns('', 'JavaScript', 'first paint', 'usable', '× empty page');
  for (const { name, kilobytes, paint, time, ratio } of rows) {
    columns(
      name,
      mark(kilobytes, limits.kilobytes, `${Math.round(kilobytes)} KB`),
      mark(paint, limits.paint, `${Math.round(paint)} ms`),
      `${Math.round(time)} ms`,
      mark(ratio, limits.ratio, ratio.toFixed(2)),
    );
  }
  columns('At most', `${limits.kilobytes} KB`, `${limits.paint} ms`, '', `${limits.ratio}`);
  console.log(
    '\nJavaScript gzipped, until the page can be used; paint on slow 4G; usable at 4 times slower CPU. Medians.',
  );
  return rows.slice(1).every((row) => Object.entries(limits).every(([key, limit]) => row[key] <= limit));
}

function median(loads, read) {
  const values = loads.map(read).sort((a, b) => a - b);
  return values[Math.floor(values.length / 2)];
}

function zippedKilobytes(build, scripts) {
  const bytes = scripts.map((script) => statSync(path.join(root, 'build', build, `${script}.gz`)).size);
  return bytes.reduce((sum, size) => sum + size, 0) / 1000;
}
