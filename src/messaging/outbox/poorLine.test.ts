/** @jest-environment node */
import { usePhones } from '@/testing/usePhones';

import { newOneTimeKeys, testDevice } from '../../../service/areas/messages/testDevice';
import { randomFrom } from '../../../service/random';

jest.mock('@/native/olm', () => jest.requireActual('@/testing/quickOlm'));
jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));
// The three that stay real let promises and callbacks go on while the test moves the clock by
// hand.
jest.useFakeTimers({ doNotFake: ['setImmediate', 'queueMicrotask', 'nextTick'] });

const { handle, newPhone, pass, service } = usePhones('ana', async () => {
  const { messageE2eeCoordinator } = await import('@/e2ee/coordinator');
  // The first use loads the rest of it, which has to be this phone's own.
  await messageE2eeCoordinator.decryptNotificationPreviewForActiveUser({});
  return { messageE2eeCoordinator, ...(await import('../store')), ...(await import('@/testing/answers')) };
});
type Phone = Awaited<ReturnType<typeof newPhone>>;

const ana = { id: 1, username: 'ana', avatarUrl: null };
const KEYS = 40;

/** Somebody new, whom ana has never written to. Gives their conversation and what they have got. */
async function newFriend(phone: Phone, username: string) {
  const account = { username, password: 'long enough' };
  // The friend talks to the service directly, so nothing that is done to the phone's line touches
  // these requests.
  const ask = service().askWith();
  const begun = { email: `${username}@example.com`, acceptedTerms: true, acceptedPrivacy: true };
  const { flowToken } = (await ask('POST /api/auth/signup/email/start/', begun)).body;
  const { access } = (await ask('POST /api/auth/signup/email/complete/', { flowToken, ...account })).body;
  const asFriend = service().askWith(access);
  const userId = (await asFriend('GET /api/me/')).body.id;
  const newDevice = async () => {
    const device = testDevice(asFriend, userId);
    await device.register(newOneTimeKeys(KEYS));
    return device;
  };
  const device = await newDevice();
  const { id } = await phone.useMessageStore.getState().startConversation({ username });
  return {
    id,
    device,
    newDevice,
    async got() {
      const [{ oneTimeKeyCount }] = (await asFriend('GET /api/messages/e2ee/devices/')).body.devices;
      const messages = (await asFriend(`GET /api/messages/conversations/${id}/messages/`)).body.results;
      // Of 40 registered keys, 39 left means that one was claimed. A key claimed twice for the
      // same message would show here as 2.
      return { keysClaimed: KEYS - oneTimeKeyCount, messages: messages.length };
    },
    /** By device id, whom the newest message is encrypted for. */
    async readers(): Promise<string[]> {
      const [newest] = (await asFriend(`GET /api/messages/conversations/${id}/messages/`)).body.results;
      return newest.deviceEnvelopes.map(({ deviceId }: { deviceId: string }) => deviceId);
    },
  };
}

/** Answers take two to five seconds, and six of ten get lost. Gives what was asked by those that come. */
function makePoor(phone: Phone, random: () => number): string[] {
  const answered: string[] = [];
  phone.intercept(async (request) => {
    // The service does its work before the answer is lost. The phone can't tell this from a
    // request that never arrived, which is what makes a second try risky.
    const answer = await handle(request);
    const isLost = random() < 0.6;
    // A lost answer takes its time as well: with a random value of 0.5, the phone waits 3.5
    // seconds before it learns of the loss.
    await new Promise((resolve) => setTimeout(resolve, 2000 + random() * 3000));
    if (isLost) return phone.noAnswer();
    const { missingDeviceIds } = JSON.parse(request.body as string) as { missingDeviceIds?: string[] };
    // A list with ids in it asks for keys, an empty one asks only for the devices, and a body
    // without the list is the message itself.
    answered.push(missingDeviceIds ? (missingDeviceIds.length > 0 ? 'keys' : 'devices') : 'message');
    return answer;
  });
  return answered;
}

/** Gives the seconds until the message counts as sent. */
async function send(phone: Phone, conversationId: string): Promise<number> {
  const { messagesByConversation, sendMessage } = phone.useMessageStore.getState();
  // With nothing loaded for the conversation, the last message in it is surely the one sent here.
  expect(messagesByConversation[conversationId]).toBeUndefined();
  sendMessage(conversationId, { body: 'Hello', sender: ana });
  const isSent = () =>
    phone.useMessageStore.getState().messagesByConversation[conversationId]!.at(-1)!.deliveryStatus === 'sent';
  let seconds = 0;
  // Moves the clock by one second per round. After 600 rounds it gives up, and the 600 then fails
  // the caller's limit.
  for (; !isSent() && seconds < 600; seconds += 1) await pass(1000);
  return seconds;
}

it('gets first messages through a line that loses most answers, and asks for nothing twice', async () => {
  const phone = await newPhone();
  await phone.useMessageStore.getState().hydrateOutbox(ana);
  // A fixed seed makes the same answers get lost in every run, so the limits below don't fail by
  // chance.
  const random = randomFrom(1);
  const took: number[] = [];
  for (let number = 0; number < 20; number += 1) {
    const friend = await newFriend(phone, `friend_${number}`);
    const answered = makePoor(phone, random);
    took.push(await send(phone, friend.id));
    // Lost answers aren't listed. A step that was asked for again after its answer had come would
    // stand here twice.
    expect(answered).toEqual(['devices', 'keys', 'message']);
    // Repeated tries must leave no trace at the service: one key and one message, however many
    // answers were lost.
    expect(await friend.got()).toEqual({ keysClaimed: 1, messages: 1 });
    // The next friend's conversation is started through this phone before its line is made poor
    // again.
    phone.reconnect();
  }
  // The sort changes the array itself, so its last element is the longest time by then. With four
  // of ten answers coming, three steps need about 7.5 tries of 3.5 seconds each, some 26 seconds
  // before any pauses.
  const [median, longest] = [took.sort((a, b) => a - b)[10]!, took.at(-1)!];
  // Three answers are needed, and each comes at the third try or so.
  expect(median).toBeLessThan(40);
  expect(longest).toBeLessThan(120);
});

it('goes on sending when the answer that renews the sign-in gets lost', async () => {
  const phone = await newPhone();
  await phone.useMessageStore.getState().hydrateOutbox(ana);
  const friend = await newFriend(phone, 'friend');
  // The sign-in has to be renewed by now.
  jest.setSystemTime(Date.now() + 60 * 60_000);
  // Only the answer is lost: the service has already renewed the sign-in, and the phone doesn't
  // know.
  phone.lose('answer', ({ url }) => url.endsWith('/token/refresh/'));
  // This runs on the faked clock too, so the line is good again after ten rounds in send.
  setTimeout(phone.reconnect, 10_000);
  expect(await send(phone, friend.id)).toBeLessThan(30);
});

it('encrypts for the devices of the moment, also when they have changed since the message was begun', async () => {
  const phone = await newPhone();
  await phone.useMessageStore.getState().hydrateOutbox(ana);
  const friend = await newFriend(phone, 'friend');
  // Lets the phone learn of the friend's first device before that device is replaced, so that what
  // it knows is out of date when it sends.
  await phone.messageE2eeCoordinator.getReadyToEncrypt(ana.id, friend.id);
  const { deviceId } = await friend.newDevice();
  await friend.device.retire();
  expect(await send(phone, friend.id)).toBeLessThan(5);
  // The new device alone: the retired one must not get an envelope, though the phone had made
  // ready for it.
  expect(await friend.readers()).toEqual([deviceId]);
});
