import { readdirSync } from 'node:fs';
import { join } from 'node:path';

/** Those in brackets. Everything else of the demo community has small numbers. */
const PARAMETERS: Record<string, string> = { '[username]': 'ben' };
/** Shows the first record of a list. */
const LISTS: Record<string, { list: string; addressOf(id: string): string }> = {
  '/messages/1': { list: '/api/messages/conversations/', addressOf: (id) => `/messages/${id}` },
  '/running/run-detail': { list: '/api/running/runs/', addressOf: (id) => `/running/run-detail?id=${id}` },
};

/** Whoever is signed in is led on from them. */
export const FOR_NOBODY = ['/auth/login', '/auth/register'];

/** Of every other screen, with parameters that fit the demo community. */
export const addresses = (readdirSync(join(__dirname, '../../src/routes'), { recursive: true }) as string[])
  .filter((file) => file.endsWith('.tsx') && !/_layout|\+not-found/.test(file))
  .map((file) => `/${file.replace(/(\/?index)?\.tsx$/, '').replace(/\[\w+\]/g, (name) => PARAMETERS[name] ?? '1')}`)
  .filter((address) => !FOR_NOBODY.includes(address))
  .sort();

/** Where an address needs the id of a record, `read` asks the service for it, signed in. */
export async function findAddress(address: string, read: (path: string) => Promise<unknown>): Promise<string> {
  const known = LISTS[address];
  if (!known) return address;
  const answer = (await read(known.list)) as { id: string }[] | { results: { id: string }[] };
  const [first] = Array.isArray(answer) ? answer : answer.results;
  return known.addressOf(first!.id);
}
