import { shake256 } from '@noble/hashes/sha3.js';

import { utf8ToBytes } from '@noble/hashes/utils.js';
import type { RandomBytes } from '../random/types';
import * as ratchet from './ratchet';
import vectors from './vectors.json';

interface Line {
  text: string;
  envelope: ratchet.Envelope;
}

/** The same bytes in every run, so that what we write can be compared with what the other one has read. */
function seededRandom(seed: string, drawn: number): RandomBytes {
  let next = drawn;
  return (length) => shake256(utf8ToBytes(`${seed}:${next++}`), { dkLen: length });
}

it('understands another implementation of the format, and is understood by it', () => {
  const { account, theirIdentityKey, started } = vectors;
  const steps = vectors.steps as { open?: Line; send?: Line }[];
  const random = seededRandom(vectors.seed, 3);
  let { session } = ratchet.acceptSession(account, theirIdentityKey, steps[0]!.open!.envelope.ciphertext);
  expect(session.id).toBe(vectors.sessionId);

  const left: Record<string, string> = {};
  for (const { open, send } of steps) {
    if (send) {
      const next = ratchet.encrypt(session, send.text, random);
      expect(next.envelope).toEqual(send.envelope);
      session = next.session;
    } else if (open) {
      const key = left[ratchet.placeOfMessage(open.envelope)];
      if (key) {
        expect(ratchet.openWithLeftKey(key, open.envelope)).toBe(open.text);
        continue;
      }
      const next = ratchet.decrypt(session, open.envelope);
      expect(next.plaintext).toBe(open.text);
      Object.assign(left, next.left);
      session = next.session;
    }
  }

  const ours = ratchet.startSession(account, theirIdentityKey, vectors.theirOneTimeKey, random);
  expect(ours.id).toBe(started.sessionId);
  expect(ratchet.encrypt(ours, started.text, random).envelope).toEqual(started.envelope);
});
