const { readdirSync, readFileSync } = require('node:fs');
const path = require('node:path');

const src = path.resolve(__dirname, '../../src');
const imports = /^(?:import|export)\s(?!type\b)(?:[^'";]*?\sfrom\s)?\s*['"]([^'"]+)['"]/gm;
/** An editor keeps the linter running while files change. */
const LIFETIME = 5_000;

let graph;
let readAt = 0;

/** What each file of the app imports, as far as it takes part in a circle or leads to one. */
function readGraph() {
  if (graph && Date.now() - readAt < LIFETIME) return graph;
  const files = readdirSync(src, { recursive: true })
    .filter((file) => /\.tsx?$/.test(file) && !/\.test\./.test(file))
    .map((file) => path.join(src, file));
  const byName = new Map();
  for (const file of files) {
    // thing.ts and thing.web.ts are both meant by './thing', and a folder by its index.
    const name = file.replace(/(\.web)?\.tsx?$/, '').replace(/[\\/]index$/, '');
    byName.set(name, [...(byName.get(name) ?? []), file]);
  }
  const targets = (file, text) => {
    const name = text.startsWith('@/') ? path.join(src, text.slice(2)) : path.resolve(path.dirname(file), text);
    return byName.get(name) ?? [];
  };
  graph = new Map(
    files.map((file) => [
      file,
      [...readFileSync(file, 'utf8').matchAll(imports)].flatMap(([, text]) => targets(file, text)),
    ]),
  );
  // Whoever imports nothing that is left is in no circle.
  let before;
  do {
    before = graph.size;
    for (const [file, used] of graph) if (!used.some((target) => graph.has(target))) graph.delete(file);
  } while (graph.size < before);
  graph.targets = targets;
  readAt = Date.now();
  return graph;
}

/** The way from one file to another along their imports. */
function findWay(from, to, files) {
  const ways = [[from]];
  const seen = new Set([from]);
  for (const way of ways) {
    for (const next of files.get(way.at(-1)) ?? []) {
      if (next === to) return way;
      if (!seen.has(next)) ways.push([...way, next]);
      seen.add(next);
    }
  }
  return undefined;
}

module.exports = {
  meta: { type: 'problem', schema: [] },
  create({ filename, report }) {
    const check = (node) => {
      if (!node.source || node.importKind === 'type' || node.exportKind === 'type') return;
      const files = readGraph();
      if (!files.has(filename)) return;
      const way = files
        .targets(filename, node.source.value)
        .map((target) => (target === filename ? [] : findWay(target, filename, files)))
        .find(Boolean);
      if (!way) return;
      const circle = [filename, ...way, filename].map((file) => path.relative(src, file)).join(' → ');
      report({
        node,
        message: `This import closes a circle, in which one file runs before what it needs is there: ${circle}. Move what both need into a file of its own, or let the upper one register itself with the lower one.`,
      });
    };
    return { ImportDeclaration: check, ExportNamedDeclaration: check, ExportAllDeclaration: check };
  },
};
