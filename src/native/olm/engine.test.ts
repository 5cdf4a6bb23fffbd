/*
 * Tests the engine through whole devices from `createDevice`, which write to and read from each
 * other. Most tests start from `createFriends`, whose two devices already share a session, and
 * then bring in a stranger, a repair, a fault or a flood. Error codes are checked as well as
 * texts, since they tell callers what kind of failure it was.
 */
import * as ratchet from './ratchet';
import { createDevice, random } from './testDevice';

/** Alice and Bob have written to each other. */
async function createFriends() {
  const [alice, bob] = [await createDevice('alice'), await createDevice('bob')];
  // The first message needs one of Bob's one-time keys. The answer passes null, because it can use
  // the session that this message has started.
  await bob.read(alice.peer, await alice.write(bob.peer, await bob.takeOneTimeKey(), 'Hello'), '1');
  await alice.read(bob.peer, await bob.write(alice.peer, null, 'Hello to you'), '2');
  return { alice, bob };
}

it('lets no device id reach into the sessions of another device', async () => {
  const { alice, bob } = await createFriends();
  const mallory = await createDevice('mallory');
  // Names of stored records join their parts with `|`, so this id tries to look like the beginning
  // of a record of Bob's.
  const disguised = { ...mallory.peer, deviceId: `bob|${bob.peer.identityKey}|0|` };
  await alice.read(disguised, await mallory.write(alice.peer, await alice.takeOneTimeKey(), 'Boo'), '3');
  // Without a one-time key Alice must pick a stored session, and it has to be Bob's, not the one
  // Mallory has just started.
  const secret = await alice.write(bob.peer, null, 'For Bob alone');
  await expect(mallory.read(alice.peer, secret, '4')).rejects.toMatchObject({ code: 'E_OLM_SESSION_UNAVAILABLE' });
  expect(await bob.read(alice.peer, secret, '4')).toBe('For Bob alone');
});

it('takes no message for another one that came under the same id', async () => {
  const { alice, bob } = await createFriends();
  const carol = await createDevice('carol');
  const fromCarol = await carol.write(alice.peer, await alice.takeOneTimeKey(), 'From Carol');
  const fromBob = await bob.write(alice.peer, null, 'From Bob');
  expect(await alice.read(bob.peer, fromBob, 'same')).toBe('From Bob');
  // An opened message must be remembered by its sender as well as its id, or this would return
  // Bob's text.
  expect(await alice.read(carol.peer, fromCarol, 'same')).toBe('From Carol');
});

it('opens what was sent before the sender repaired its sessions, and answers in a new one', async () => {
  const { alice, bob } = await createFriends();
  const late = await bob.write(alice.peer, null, 'Late');
  // A higher generation says that the peer has started afresh. Old sessions still open what is
  // late, but writing needs a new one; type 0 is the Olm message that begins a session.
  const repaired = { ...bob.peer, sessionGeneration: 1 };
  expect(await alice.read(repaired, late, '3')).toBe('Late');
  expect(await alice.write(repaired, await bob.takeOneTimeKey(), 'Anew')).toMatchObject({ messageType: 0 });
});

it('opens what was under way when it repaired its own sessions, and writes in none of them', async () => {
  const { alice, bob } = await createFriends();
  const carol = await createDevice('carol');
  const inOldSession = await bob.write(alice.peer, null, 'From Bob');
  // Bob's message depends on an old session, Carol's on a one-time key handed out before the
  // reset. Both have to outlive it for reading.
  const withOldKey = await carol.write(alice.peer, await alice.takeOneTimeKey(), 'From Carol');
  const { accountId, olm } = alice;
  const { oneTimeKeys } = await olm.resetSessionsAndOneTimeKeys({ accountId, count: 40 });
  expect(await olm.getUnpublishedOneTimeKeys({ accountId })).toEqual(oneTimeKeys);
  expect(await olm.hasSessions({ accountId, devices: [bob.peer] })).toEqual({ bob: false });
  expect(await alice.read(bob.peer, inOldSession, '3')).toBe('From Bob');
  expect(await alice.read(carol.peer, withOldKey, '4')).toBe('From Carol');
  // With no session left for writing and no one-time key to start another, there is no envelope.
  expect(await alice.write(bob.peer, null, 'In an old session')).toBeNull();
});

it('leaves out a device with an invalid key, and writes to the others', async () => {
  const { alice, bob } = await createFriends();
  const broken = (deviceId: string, identityKey: string, oneTimeKey: string | null) => ({
    deviceId,
    identityKey,
    oneTimeKey,
    sessionGeneration: 0,
    plaintext: 'Hi',
  });
  // Forty-three characters of unpadded base64 hold 32 bytes, so this one has the length of a key,
  // unlike '!' and the empty string.
  const nobody = 'A'.repeat(43);
  const { envelopes, skippedDeviceIds } = await alice.olm.encryptForDevices({
    accountId: alice.accountId,
    messages: [
      broken('no base64', '!', nobody),
      broken('no key', '', nobody),
      broken('key of nobody', nobody, nobody),
      broken('nothing to start with', bob.peer.identityKey, null),
      { ...bob.peer, oneTimeKey: null, plaintext: 'Hi' },
    ],
  });
  // Bob needs no one-time key thanks to his session. 'nothing to start with' has the same identity
  // key, but no session under its own id.
  expect(envelopes.map(({ deviceId }) => deviceId)).toEqual(['bob']);
  expect(skippedDeviceIds).toEqual(['no base64', 'no key', 'key of nobody', 'nothing to start with']);
});

it('tells a used message from a broken session, and both from a device that fails', async () => {
  const { alice, bob } = await createFriends();
  const { accountId, olm } = alice;
  const envelope = await bob.write(alice.peer, null, 'Once');
  await alice.read(bob.peer, envelope, '3');
  // Reading an id again normally gives the remembered text. Once that is forgotten, the second
  // read has to meet the used message key.
  await olm.forgetMessage({ accountId, serverMessageId: '3' });
  await expect(alice.read(bob.peer, envelope, '3')).rejects.toMatchObject({ code: 'E_OLM_OPENED_BEFORE' });

  const rubbish = { deviceId: 'bob', messageType: 0, ciphertext: 'rubbish' };
  await expect(alice.read(bob.peer, rubbish, '4')).rejects.toMatchObject({ code: 'E_OLM_DECRYPTION' });
  alice.dieInNextStep();
  const failure = alice.read(bob.peer, await bob.write(alice.peer, null, 'Later'), '5');
  // An interrupted step carries no code, so it can't be mistaken for a verdict on the message.
  await expect(failure).rejects.not.toHaveProperty('code');
});

it('brings no removed account back', async () => {
  const { alice, bob } = await createFriends();
  const { accountId, olm, readDisk } = alice;
  await olm.removeAccount({ accountId });
  await expect(alice.write(bob.peer, null, 'Too late')).rejects.toThrow('no such encryption account');
  expect([...(await readDisk()).keys()]).toEqual([]);
  expect(await olm.hasAccount({ accountId })).toEqual({ available: false });
  // Opening the account again creates a new one with another identity.
  expect((await olm.openAccount({ accountId })).identityKey).not.toBe(alice.peer.identityKey);
});

it('keeps only so much of what others make it keep', async () => {
  const alice = await createDevice('alice');
  // The flooder works on the bare ratchet, with no device or storage of its own.
  const account = { identity: ratchet.newKeyPair(random), signing: ratchet.newSigningPair(random), oneTimeKeys: {} };
  const flooder = { deviceId: 'flooder', identityKey: account.identity.public, sessionGeneration: 0 };
  let session: ratchet.Session;
  const write = () => {
    const next = ratchet.encrypt(session, 'Flood', random);
    // Each message must start from the session the last one left behind, or it would use the same
    // key again.
    session = next.session;
    return { deviceId: 'flooder', ...next.envelope };
  };
  for (let at = 0; at < 12; at++) {
    session = ratchet.startSession(account, alice.peer.identityKey, await alice.takeOneTimeKey(), random);
    await alice.read(flooder, write(), `session ${at}`);
  }
  // The first jump skips this message and 4,999 more, the next two 4,999 each: 14,998 unread in
  // all. Alice keeps keys for 10,000 of them. `overtaken` ends as the last one skipped, so its key
  // must still be there.
  let overtaken = write();
  for (let jump = 0; jump < 3; jump++) {
    for (let at = 0; at < 4999; at++) overtaken = write();
    await alice.read(flooder, write(), `jump ${jump}`);
  }
  const count = async (kind: string) =>
    [...(await alice.readDisk()).keys()].filter((name) => name.includes(`|${kind}|`)).length;
  expect([await count('session'), await count('left')]).toEqual([8, 10_000]);
  expect(await alice.read(flooder, overtaken, 'overtaken')).toBe('Flood');

  const { accountId, olm, readDisk } = alice;
  const size = async () => (await readDisk()).get(`${accountId}|account`)!.length;
  await olm.generateOneTimeKeys({ accountId, count: 1000 });
  const full = await size();
  await olm.generateOneTimeKeys({ accountId, count: 1000 });
  // If all keys were kept, the second thousand would nearly double the account. Growth below a
  // tenth shows that old ones make room.
  expect(await size()).toBeLessThan(full * 1.1);
});
