/*
 * Keeps every download open until the test ends it by name, so that `started` shows in which order
 * the line lets them in.
 */
import { settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { inDownloadLine } from './downloadLine';

const started: string[] = [];
const ends = new Map<string, () => void>();
const ask = (conversationId: string, name: string) =>
  inDownloadLine(conversationId, () => {
    started.push(name);
    return new Promise<void>((resolve) => ends.set(name, resolve));
  });
const end = async (name: string) => {
  ends.get(name)!();
  await settle();
};

it('leaves room on the line, and puts the conversation first that was opened last', async () => {
  startOver();
  void ask('a', 'a1');
  void ask('a', 'a2');
  const third = ask('a', 'a3');
  void ask('b', 'b1');
  void ask('b', 'b2');
  await settle();
  expect(started).toEqual(['a1', 'a2']);
  // b2 was asked for last, so b goes first, beginning with its oldest, b1; a3 waits on.
  await end('a2');
  await end('a1');
  expect(started).toEqual(['a1', 'a2', 'b1', 'b2']);

  // Nobody who has signed out is waiting for pictures.
  startOver();
  // Listens before b1 ends, since that is what starts a3 and makes it reject.
  const given = expect(third).rejects.toThrow('The session has ended.');
  await end('b1');
  await given;
  expect(started).toHaveLength(4);
});
