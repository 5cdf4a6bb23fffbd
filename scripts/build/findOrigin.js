const fs = require('node:fs');
const path = require('node:path');

/** The file that `from` means by `name`, as the browser's build chooses it. */
const findFile = (from, name) =>
  ['.web.js', '.js', '/index.web.js', '/index.js']
    .map((ending) => path.resolve(path.dirname(from), name) + ending)
    .find((file) => fs.existsSync(file));

const known = new Map();

/** What a compiled file only passes on: single names of other files, and all that some have. */
function readPassedOn(file) {
  if (known.has(file)) return known.get(file);
  const text = fs.readFileSync(file, 'utf8');
  const find = (pattern) => [...text.matchAll(pattern)].map(([, ...found]) => found);

  const files = new Map(find(/^(?:var|const) (\w+) = require\("(\.[^"]+)"\);/gm));
  const names = find(/defineProperty\(exports, "(\w+)", \{ enumerable: true, get: .* return (\w+)\.(\w+); \}/g)
    .filter(([, from]) => files.has(from))
    .map(([name, from, itsName]) => [name, { file: findFile(file, files.get(from)), name: itsName }]);
  const whole = find(/(?:__exportStar\(|^module\.exports = )require\(["'](\.[^"']+)["']\)/gm);
  const passedOn = { text, names: new Map(names), files: whole.map(([from]) => findFile(file, from)) };
  known.set(file, passedOn);
  return passedOn;
}

/** Which file makes what `file` offers as `name`, and how it is called there. */
function findOrigin(file, name) {
  const { text, names, files } = readPassedOn(file);
  if (names.has(name)) return findOrigin(names.get(name).file, names.get(name).name);
  if (new RegExp(`exports(\\.${name} = |, "${name}",)`).test(text)) return { file, name };
  return files.map((other) => findOrigin(other, name)).find(Boolean);
}

module.exports = { findFile, findOrigin };
