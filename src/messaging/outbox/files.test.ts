/*
 * Puts four sealed copies into the fake storage and checks which are left after the clean-up for
 * user 1.
 */
import { files } from '@/native/files';
import { storedFiles } from '@/native/files/fake';

import { dropForgottenCopies } from './files';
import type { MessageOutboxEntry } from './records';

const DAY_MS = 24 * 60 * 60 * 1000;

it('drops what nobody can send any more, and nothing that a message or unfinished words still need', async () => {
  const folder = `${files.documentsFolder}message-outbox/`;
  const copy = (userId: number, name: string, days: number) => {
    const uri = `${folder}${userId}_${Date.now() - days * DAY_MS}_${name}.jpg.encrypted`;
    storedFiles.set(uri, new Uint8Array());
    return uri;
  };
  // The first stays for its entry, the second because 7 days are under the limit of 30, the third
  // because it is user 2's.
  const waiting = copy(1, 'waiting', 90);
  const begun = copy(1, 'begun', 7);
  const others = copy(2, 'others', 90);
  copy(1, 'forgotten', 90);
  await dropForgottenCopies(1, [{ attachment: { uri: waiting } } as MessageOutboxEntry]);
  expect([...storedFiles.keys()]).toEqual([waiting, begun, others]);
});
