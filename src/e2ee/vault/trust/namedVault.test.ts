/** @jest-environment node */
import { randomUUID } from 'node:crypto';

import type { HttpRequest } from '@/native/http/types';
import { usePhones } from '@/testing/usePhones';

import { conversationsOf } from '../../../../service/areas/messages/records';

jest.mock('@/native/olm', () => jest.requireActual('@/testing/quickOlm'));

const { handle, newPhone, service, userId } = usePhones('ana', async () => ({
  ...(await import('../../operations')),
  ...(await import('../backfill/run')),
}));
type Phone = Awaited<ReturnType<typeof newPhone>>;

const PASSWORD = 'finch quarry tumble oboe';
const isDirectory = ({ url }: HttpRequest) => url.endsWith('/e2ee/recipients/');
/**
 * The method counts too, so that only reading the vault matches.
 */
const isVault = ({ method, url }: HttpRequest) => method === 'GET' && url.endsWith('/e2ee/recovery/');

const encrypt = ({ encryptMessagePayload }: Phone) =>
  encryptMessagePayload({
    userId: userId(),
    conversationId: conversationsOf(service().data, userId())[0]!.id,
    clientMessageId: randomUUID(),
    payload: { eventType: 'message' },
  });

async function setUp(): Promise<Phone> {
  // Somebody else has to be there to read what is sent.
  await (await newPhone('ben')).ensureMessageE2ee(2);
  const phone = await newPhone();
  await phone.setupMessageRecovery(userId(), PASSWORD);
  return phone;
}

it('seals nothing for a vault that the server names as the own one and that it is not', async () => {
  const phone = await setUp();
  expect((await encrypt(phone)).recoveryEnvelopes).toHaveLength(1);

  // 32 bytes in base64, so the key differs from the real one in its value and not in its shape.
  const foreign = Buffer.alloc(32, 9).toString('base64');
  const forge = async (request: HttpRequest) => {
    const { body, status } = await handle(request as never);
    return { status, body: body.replace(/("recovery_?PublicKey":)"[^"]+"/gi, `$1"${foreign}"`) };
  };
  // Only the directory lies at first. The named key isn't the pinned one, so `assertOwnVault`
  // fetches the vault, finds its real key there and refuses the named one.
  phone.intercept((request) => (isDirectory(request) ? forge(request) : undefined));
  await expect(encrypt(phone)).rejects.toMatchObject({ code: 'message_delivery_directory_changed' });
  // Now both answers carry the same foreign key, and comparing them would find no difference. The
  // text that the creating device signed covers the recovery key, however, so it no longer matches
  // the record.
  phone.intercept((request) => (isDirectory(request) || isVault(request) ? forge(request) : undefined));
  await expect(encrypt(phone)).rejects.toMatchObject({ code: 'message_recovery_attestation_invalid' });
});

it('asks anew once the server has repeated an answer from before the vault was replaced', async () => {
  const phone = await setUp();
  // The quote after the bracket makes this match only a list with at least one device in it, not
  // `[]`.
  const asksForKeys = ({ body }: HttpRequest) => /"missingDeviceIds":\["/.test(String(body));
  phone.lose('answer', (request) => isDirectory(request) && asksForKeys(request));
  await expect(encrypt(phone)).rejects.toThrow();
  phone.reconnect();
  // The vault moves on to epoch 2, while the answer that got lost still names the one of epoch 1.
  await phone.resetMessageRecovery(userId(), PASSWORD);
  // For this one, a message is encrypted once more by itself.
  await expect(encrypt(phone)).rejects.toMatchObject({ code: 'message_delivery_directory_changed' });
  expect((await encrypt(phone)).recoveryEnvelopes).toMatchObject([{ vaultEpoch: 2 }]);
});

it('seals for the vault by which another device has replaced the own one, and looks at it once', async () => {
  const [phone, other] = [await setUp(), await newPhone()];
  // By itself it begins half a second after the vault is there, and looks at that as well.
  await phone.backfillMessageRecovery(userId());
  // The first phone has pinned epoch 1 and follows only a vault that the old one has signed for.
  // The other device therefore opens the old vault before it replaces it.
  await other.unlockMessageRecovery(userId(), 'strong_passphrase_v1', PASSWORD);
  await other.resetMessageRecovery(userId(), PASSWORD);
  // Counting starts after the reset, so what the backfill and the other device fetched is left
  // out.
  let looks = 0;
  phone.intercept((request) => {
    if (isVault(request)) looks += 1;
    return undefined;
  });
  // The first message finds a vault other than the pinned one, fetches it and remembers it in
  // `checked`. The second finds it there, which leaves the count at 1.
  for (let time = 0; time < 2; time += 1) {
    expect((await encrypt(phone)).recoveryEnvelopes).toMatchObject([{ userId: userId(), vaultEpoch: 2 }]);
  }
  expect(looks).toBe(1);
});
