import { createHash } from 'node:crypto';
import { readdir, readFile, rm, writeFile } from 'node:fs/promises';
import path from 'node:path';

import { loadScreens } from './loadScreens.mjs';
import { follow, readModules } from './modules.mjs';
import { replaceScript } from './replaceScript.mjs';
import { findParts, findScreens } from './screens.mjs';

const scripts = '/_expo/static/js/web/';
/** Up to so many bytes are rather repeated for each screen than loaded as one more file. */
const SMALL = 10_000;
/** The sections with the feed on which the app opens, the posts beside it, and all other screens. */
const openings = [/\/(_layout|live_feed|login)-\w+\.js$/, /\/activity-\w+\.js$/, /./];

/**
 * The bundler writes one file for each screen, and one with everything that any two screens share. Every first load
 * would wait for that one, and it grows with the app. This takes it apart, so that a screen brings only what it needs.
 */
export const splitSharedCode = (folder) =>
  replaceScript(folder, '__common', async (tag, common, page) => {
    const files = await readFiles(folder);
    const shared = files.get(common);
    files.delete(common);
    const first = [...files.keys()].find((file) => page.includes(file));
    const screens = findScreens([...files.get(first).values()]);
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
      plan[file] = await Promise.all(parts.map(write));
    }
    const earlyTag = early.size > 0 ? tag.replace(common, await write(early)) : '';
    const known = [plan, screens, findParts([...files.keys()])].map((one) => JSON.stringify(one));
    await rm(path.join(folder, common));
    return `<script>(${loadScreens})(${known})</script>${earlyTag}`;
  });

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

/**
 * Modules that the same screens need belong together. Each large group becomes a file of its own. The small ones share
 * three, one for what the first screens need and one for what the posts need besides: that costs less than to bring them
 * again with each screen. Files only define modules, so their order is free.
 */
function planParts(needs, shared) {
  const groups = new Map();
  for (const id of shared.keys()) {
    const users = [...needs.keys()].filter((file) => needs.get(file).has(id));
    if (users.length === 0) continue;
    const key = users.join();
    if (!groups.has(key)) groups.set(key, { users, ids: [], bytes: 0 });
    const group = groups.get(key);
    group.ids.push(id);
    group.bytes += shared.get(id).code.length;
  }
  const large = [...groups.values()].filter(({ bytes }) => bytes > SMALL);
  const small = [...groups.values()].filter(({ bytes }) => bytes <= SMALL);
  const joined = (groups) => ({
    users: [...new Set(groups.flatMap(({ users }) => users))],
    ids: groups.flatMap(({ ids }) => ids),
  });
  const openingOf = ({ users }) => openings.findIndex((screens) => users.some((file) => screens.test(file)));
  const plan = new Map();
  for (const { users, ids } of [
    ...openings.map((_, index) => joined(small.filter((group) => openingOf(group) === index))),
    ...large,
  ]) {
    for (const file of users) plan.set(file, [...(plan.get(file) ?? []), ids]);
  }
  return plan;
}
