import { createHash } from 'node:crypto';
import { readdir, readFile, rm, writeFile } from 'node:fs/promises';
import path from 'node:path';

import { loadSharedCode } from './loadSharedCode.mjs';
import { readModules } from './modules.mjs';

const scripts = '/_expo/static/js/web/';
/** Up to so many bytes are rather repeated for each screen than loaded as one more file. */
const SMALL = 10_000;

/**
 * The bundler writes one file for each screen, and one with everything that any two screens share. Every first load
 * would wait for that one, and it grows with the app. This takes it apart, so that a screen brings only what it needs.
 * Gives the shared files that each screen's file needs.
 */
export async function splitSharedCode(folder) {
  const pageFile = path.join(folder, 'index.html');
  const page = await readFile(pageFile, 'utf8');
  const [tag, common] = /<script src="([^"]*\/__common-[^"]*)"[^>]*><\/script>/.exec(page) ?? [];
  if (!tag) return {};

  const files = await readFiles(folder);
  const shared = files.get(common);
  files.delete(common);
  const first = [...files.keys()].find((file) => page.includes(file));
  const early = findNeeded(first, files, shared);
  const needs = new Map();
  for (const file of files.keys()) {
    const needed = [...findNeeded(file, files, shared)].filter((id) => !early.has(id));
    if (file !== first) needs.set(file, new Set(needed));
  }

  const write = async (ids) => {
    const code = [...ids].map((id) => shared.get(id).code).join('');
    const name = `${scripts}shared-${createHash('md5').update(code).digest('hex')}.js`;
    await writeFile(path.join(folder, name), code);
    return name;
  };
  const plan = {};
  for (const [file, parts] of planParts(needs, shared)) {
    checkOrder(parts, files.get(file), shared, [...files.get(first).keys(), ...early]);
    plan[file] = await Promise.all(parts.map(write));
  }
  const earlyTag = early.size > 0 ? tag.replace(common, await write(early)) : '';
  const loader = `<script>(${loadSharedCode})(${JSON.stringify(plan)})</script>`;
  await writeFile(
    pageFile,
    page.replace(tag, () => loader + earlyTag),
  );
  await rm(path.join(folder, common));
  return plan;
}

/** What is in the files of the first page and of the screens, by their addresses. */
async function readFiles(folder) {
  const names = (await readdir(path.join(folder, scripts))).filter((name) => name.endsWith('.js'));
  const files = new Map();
  for (const name of names) {
    const modules = readModules(await readFile(path.join(folder, scripts, name), 'utf8'));
    if (modules) files.set(scripts + name, modules);
  }
  return files;
}

/** The shared modules without which a file can't run. */
function findNeeded(file, files, shared) {
  const own = files.get(file);
  const everything = [...files.values(), shared].flatMap((modules) => [...modules.values()]);
  const askedFor = everything.flatMap(({ loads }) => loads).filter((load) => load.file === file);
  const needed = new Set();
  follow([...own.keys(), ...askedFor.map(({ id }) => id)], (id) => {
    if (shared.has(id)) needed.add(id);
    return (own.get(id) ?? shared.get(id))?.uses;
  });
  return needed;
}

/** Goes from `ids` to all that they lead to; `next` says where from each. */
function follow(ids, next) {
  const seen = new Set(ids);
  for (const id of seen) for (const further of next(id) ?? []) seen.add(further);
  return seen;
}

/**
 * Modules that the same screens need belong together. Each large group becomes a part of its own, and every screen has
 * one more part with its small ones. What more screens need comes first: it can't build on what fewer need.
 */
function planParts(needs, shared) {
  const groups = new Map();
  for (const id of shared.keys()) {
    const users = [...needs.keys()].filter((file) => needs.get(file).has(id));
    const key = users.join();
    if (!groups.has(key)) groups.set(key, { users, ids: new Set(), bytes: 0 });
    const group = groups.get(key);
    group.ids.add(id);
    group.bytes += shared.get(id).code.length;
  }
  const isLarge = ({ bytes }) => bytes > SMALL;
  const large = [...groups.values()].filter(isLarge).sort((a, b) => b.users.length - a.users.length);
  const small = new Set([...groups.values()].filter((group) => !isLarge(group)).flatMap(({ ids }) => [...ids]));

  const partOf = ({ ids }) =>
    follow(ids, (id) => shared.get(id).uses.filter((used) => ids.has(used) || small.has(used)));
  const plan = new Map();
  for (const [file, needed] of needs) {
    const parts = large.filter(({ users }) => users.includes(file)).map(partOf);
    const rest = new Set([...needed].filter((id) => small.has(id)));
    if (rest.size > 0) parts.push(rest);
    if (parts.length > 0) plan.set(file, parts);
  }
  return plan;
}

/** A module that runs before what it uses is there stays broken, so a mistake must show while building. */
function checkOrder(parts, own, shared, first) {
  const there = new Set(first);
  for (const modules of [...parts.map((ids) => new Map([...ids].map((id) => [id, shared.get(id)]))), own]) {
    for (const id of modules.keys()) there.add(id);
    for (const [id, { uses }] of modules) {
      const missing = uses.find((used) => !there.has(used));
      if (missing !== undefined) throw new Error(`Module ${id} would run without module ${missing}`);
    }
  }
}
