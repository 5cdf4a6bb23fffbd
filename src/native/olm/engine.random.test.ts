/*
 * Runs long random stories against the encryption engine and checks two things: no message key
 * serves twice, and each message that was written opens with its own text. All choices come from a
 * seed, so a failing story can be played again. `write` puts envelopes into `underway`, and `read`
 * takes them out in random order.
 */
import { createHash } from 'node:crypto';

import { placeOfMessage } from './ratchet';
import { createDevice } from './testDevice';
import type { OlmEnvelope } from './types';

/** Three devices write to each other; messages come late, in any order and twice, tabs die and restart. */
async function tellStory(seed: number, length: number): Promise<void> {
  let drawn = 0;
  // Hashing the seed with a running number gives the same draws each time. No draw happens inside
  // the parallel tab work, where the order could vary.
  const draw = (below: number) => createHash('sha256').update(`${seed}:${drawn++}`).digest().readUInt32BE() % below;
  const devices = [await createDevice('a'), await createDevice('b'), await createDevice('c')];
  const underway: { from: number; to: number; id: string; text: string; envelope: OlmEnvelope }[] = [];
  const usedKeys = new Set<string>();

  async function write(moment: number): Promise<void> {
    const from = draw(3);
    // Adding 1 or 2 modulo 3 never gives the sender itself: from 2, a draw of 1 leads to 4 % 3 =
    // 1.
    const to = (from + 1 + draw(2)) % 3;
    const [sender, receiver] = [devices[from]!, devices[to]!];
    if (draw(15) === 0) sender.dieInNextStep();
    const fromBothTabs = ([0, 1] as const).map(async (tab) => {
      const text = `${moment}, tab ${tab}`;
      const envelope = (await sender.write(receiver.peer, await receiver.takeOneTimeKey(), text, tab))!;
      const key = placeOfMessage(envelope);
      if (usedKeys.has(key)) throw new Error('A message key was used twice');
      usedKeys.add(key);
      underway.push({ from, to, id: text, text, envelope });
    });
    for (const { reason } of (await Promise.allSettled(fromBothTabs)) as { reason?: Error }[]) {
      // A tab that was told to die may fail with 'killed'; other errors end the story.
      if (reason && reason.message !== 'killed') throw reason;
    }
  }

  async function read({ from, to, id, text, envelope }: (typeof underway)[number]): Promise<void> {
    const reader = devices[to]!;
    const open = (tab: 0 | 1) => reader.read(devices[from]!.peer, envelope, id, tab);
    if (draw(12) === 0) reader.dieInNextStep();
    // Both tabs open the same message at once and either may die, so the results don't count. The
    // read after them must succeed.
    await Promise.allSettled([open(0), open(1)]);
    if ((await open(0)) !== text) throw new Error('A message opened as another one');
  }

  for (let moment = 0; moment < length; moment++) {
    const event = draw(10);
    if (event < 5) await write(moment);
    else if (event < 9 && underway.length > 0) await read(underway.splice(draw(underway.length), 1)[0]!);
    else devices[draw(3)]!.restart();
  }
  // What is still under way is read last, newest first.
  for (const message of underway.reverse()) await read(message);
}

it('loses no message and uses no key twice, whatever happens', async () => {
  // Setting SEED to the number from a failure makes that story the first of the eight.
  const first = Number(process.env.SEED ?? 0);
  for (let seed = first; seed < first + 8; seed++) {
    await tellStory(seed, 120).catch((error: Error) => {
      throw new Error(`SEED=${seed}: ${error.message}`);
    });
  }
});
