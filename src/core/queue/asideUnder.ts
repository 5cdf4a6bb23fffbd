import { keyValue } from '@/native/keyValue';

import type { AsideStorage } from './aside';

/** Among the device's small texts, under names that begin with `prefix`. `seal` and `open` are for what nobody may read. */
export const asideUnder = (
  prefix: string,
  seal = (text: string): string => text,
  open = async (stored: string): Promise<string> => stored || '[]',
): AsideStorage => ({
  async readAll() {
    const names = await keyValue.listNames(prefix);
    const texts = await Promise.all(names.map(async (name) => open((await keyValue.getItem(name)) ?? '')));
    return Object.fromEntries(names.map((name, index) => [name.slice(prefix.length), texts[index]!]));
  },
  write(page, text) {
    const name = prefix + page;
    if (text !== null) keyValue.setItemAtOnce(name, seal(text));
    else keyValue.removeItem(name).catch((error: unknown) => console.warn(`${name} stays aside`, error));
  },
});
