/**
 * Reads a file that the bundler wrote: one call of `__d` for each module, with its code, its number and what it uses.
 * Gives nothing for files of another kind, such as workers, which bring everything themselves.
 */
export function readModules(code) {
  if (!code.startsWith('__d(')) return undefined;
  return new Map(code.split(/^(?=__d\()/m).map(readModule));
}

function readModule(code) {
  const [, id, used] = /^(\d+),(.*?)\);$/m.exec(code.slice(code.lastIndexOf('},') + 2));
  const { paths = {}, ...targets } = JSON.parse(used);
  return [
    Number(id),
    {
      code: code.trimEnd() + '\n',
      /** Has to be there when the module runs. */
      uses: Object.values(targets).filter((target) => target !== null && !(target in paths)),
      /** Comes with a file of its own, when the module asks for it. */
      loads: Object.entries(paths).map(([target, file]) => ({ id: Number(target), file })),
    },
  ];
}

/** Goes from `ids` to all that they lead to; `next` says where from each. */
export function follow(ids, next) {
  const seen = new Set(ids);
  for (const id of seen) for (const further of next(id) ?? []) seen.add(further);
  return seen;
}
