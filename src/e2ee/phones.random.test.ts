/** @jest-environment node */
// Two people with several phones each, on a line that loses requests and answers. Whatever they do, every phone that has
// the recovery vault open reads every message in the end. SEED=… tells one story again, STORIES=… more than usual.
import { createHash, randomUUID } from 'node:crypto';

import { usePhones } from '@/testing/usePhones';

import { conversations } from '../../service/areas/messages/records';

// Jest lifts this call above the imports, so the factory can't use a variable of this file and has
// to fetch the replacement itself with `requireActual`.
jest.mock('@/native/olm', () => jest.requireActual('@/testing/quickOlm'));

/**
 * The modules of one phone, spread into a single object. Were two of them to export the same name,
 * the later one would win.
 */
const { handle, newPhone, service } = usePhones('ana', async () => ({
  ...(await import('./operations')),
  ...(await import('./device/sessionRepair')),
  ...(await import('./runtime/errors')),
  ...(await import('./runtime/prepare')),
  ...(await import('./vault/backfill/run')),
  ...(await import('@/core/api/client')),
  ...(await import('@/testing/answers')),
}));
type Phone = Awaited<ReturnType<typeof newPhone>>;

interface Person {
  name: string;
  id: number;
  phones: Phone[];
}

/**
 * A message from the moment somebody decides to write it. `upload` keeps the encrypted request
 * between tries, and `isSent` ends them. It stays tied to the phone it was written on.
 */
interface Written {
  person: Person;
  phone: Phone;
  id: string;
  upload?: object;
  isSent?: boolean;
}

const PASSWORD = 'finch quarry tumble oboe';
const KIND = 'strong_passphrase_v1';
const LENGTH = 40;
/**
 * Holds during the story. The phone added to each person at the end comes on top, so somebody may
 * finish with four.
 */
const MOST_PHONES = 3;

/** What people are told when they have to do something else first, or again. */
const TOLD = [
  'Unlock encrypted message recovery',
  'Finish the pending device removal',
  'Finish syncing recoverable history',
  'changed on another device',
  'The devices of this conversation have changed',
  'This messaging device was removed',
  'still waiting for encrypted recovery approval',
  'not present in the recoverable history',
  'session repair',
  'the server named a recovery vault',
];

/**
 * What a phone may do apart from writing and reading. The keys are drawn by their position, so
 * adding, removing or moving an entry changes the story that a seed tells.
 */
const actions: Record<string, (phone: Phone, person: Person) => unknown> = {
  look: (phone, { id }) => phone.getMessageRecoveryStatus(id),
  unlock: (phone, { id }) => phone.unlockMessageRecovery(id, KIND, PASSWORD),
  'change the password': (phone, { id }) => phone.changeMessageRecoveryPassphrase(id, PASSWORD),
  rotate: (phone, { id }) => phone.resetMessageRecovery(id, PASSWORD),
  // Does nothing for a person with a single phone, or when the other device is no longer listed as
  // active. The removed phone stays in `phones`, so the story goes on using it and it has to cope
  // with having been removed.
  async remove(phone, { id, phones }) {
    const other = phones.find((one) => one !== phone);
    if (!other) return;
    const { deviceId } = await other.ensureMessageE2ee(id);
    const listed = (await phone.listRegisteredMessageDevices(id)).find((device) => device.deviceId === deviceId);
    if (listed?.active) await phone.resetRecoveryAndRetireDevice(id, deviceId, PASSWORD);
  },
  backfill: (phone, { id }) => phone.backfillMessageRecovery(id),
  restart: (phone) => phone.resetMessageE2eeMemory(),
  repair: async (phone, { id }) =>
    phone.repairCurrentDeviceSessions(await phone.stateFor(id), new Date(Date.now() + 1000).toISOString()),
};

async function tellStory(seed: number): Promise<void> {
  // Counts the draws of this story. Each one hashes the seed with the next number, such as `7:0`
  // and then `7:1`, so one draw more or less anywhere changes everything after it.
  let drawn = 0;
  // Reads the first four bytes of the hash as an unsigned number; the remainder lies from 0 up to
  // `below - 1`.
  const draw = (below: number) => createHash('sha256').update(`${seed}:${drawn++}`).digest().readUInt32BE() % below;
  const pick = <Item>(list: readonly Item[]) => list[draw(list.length)]!;
  // Read anew at each request, so a change applies to phones that exist already. It begins at 0 so
  // that nothing is lost while the vaults are set up.
  let lostInHundred = 0;

  const people: Person[] = [
    { name: 'ana', id: 1, phones: [] },
    { name: 'ben', id: 2, phones: [] },
  ];
  const isBoth = ({ memberIds }: { memberIds: readonly number[] }) => people.every(({ id }) => memberIds.includes(id));
  const conversationId = service().data.table(conversations).find(isBoth)!.id;
  const path = `/api/messages/conversations/${conversationId}/messages/`;

  async function addPhone({ name, phones }: Person): Promise<Phone> {
    const phone = await newPhone(name);
    phone.intercept(async (request) => {
      const luck = draw(100);
      // With 20 in a hundred lost, a draw of 20 or more leaves the request alone. A 7 loses the
      // request before the service sees it; an 8 lets the service act on it and loses just the
      // answer, so the phone can't tell the two apart.
      if (luck >= lostInHundred) return undefined;
      if (luck % 2 === 0) await handle(request);
      return phone.noAnswer();
    });
    phones.push(phone);
    return phone;
  }

  /** False when it has to be tried again. */
  async function isDone(phone: Phone, work: () => unknown): Promise<boolean> {
    try {
      await work();
      return true;
    } catch (error) {
      // All phones are asked, not just the acting one, because an action such as `remove` also
      // runs code of another phone, whose errors are instances of that phone's own classes.
      const everybody = people.flatMap(({ phones }) => phones);
      // Each phone has classes of its own.
      const isKnown =
        everybody.some((one) => one.isPassingFailure(error) || one.isSilence(error)) ||
        TOLD.some((text) => phone.e2eeApiErrorDetail(error, '').includes(text));
      // A failure that is neither a lost request nor one of the known messages ends the story and
      // fails the test.
      if (!isKnown) throw error;
      // The phone drops what it holds in memory, so that the next try doesn't go on with the
      // device that was refused.
      if (phone.isDeviceRefused(error)) phone.resetMessageE2eeMemory();
      return false;
    }
  }

  // The message's own id serves as its body, so the check at the end can compare what was read
  // with the list of ids. Lists become JSON texts, as the service takes them.
  async function encrypt({ id: clientMessageId, person, phone }: Written): Promise<object> {
    const payload = { version: 1, eventType: 'message', body: clientMessageId };
    const message = { userId: person.id, conversationId, clientMessageId, payload };
    const fields = Object.entries(await phone.encryptMessagePayload(message));
    const texts = fields.map(([name, value]) => [name, Array.isArray(value) ? JSON.stringify(value) : value]);
    return { ...Object.fromEntries(texts), clientMessageId };
  }

  async function send(message: Written): Promise<void> {
    const { phone } = message;
    // A later try has to send the same, unless it was refused.
    message.upload ??= await encrypt(message);
    try {
      await phone.client.post(path, message.upload);
    } catch (error) {
      // An error code means that the service answered and refused, so the next try encrypts
      // afresh. After mere silence the upload is kept, because the service may have stored it
      // already.
      if (phone.e2eeApiErrorCode(error)) message.upload = undefined;
      throw error;
    }
  }

  async function read(phone: Phone, { id }: Person): Promise<unknown[]> {
    const { data } = await phone.client.get<{ results: { ciphertext?: string }[] }>(path);
    // Entries without a ciphertext have nothing to decrypt and are left out.
    const encrypted = data.results.filter(({ ciphertext }) => ciphertext);
    return Promise.all(encrypted.map(async (message) => (await phone.decryptMessagePayload(id, message)).body));
  }

  // Each person gets a first phone and a confirmed recovery vault before the first moment, so that
  // later phones have something to unlock.
  for (const person of people) {
    const phone = await addPhone(person);
    await phone.setupMessageRecovery(person.id, PASSWORD);
    await phone.confirmMessageRecoveryCodeSaved(person.id);
  }
  lostInHundred = pick([0, 20, 50]);
  const written: Written[] = [];
  // Goes through the messages in the order of writing. `||=` skips those already sent, and a
  // failed one doesn't hold up the ones after it.
  const sendWaiting = async () => {
    for (const message of written) message.isSent ||= await isDone(message.phone, () => send(message));
  };

  for (let moment = 0; moment < LENGTH; moment += 1) {
    const person = pick(people);
    const phone = pick(person.phones);
    // Of ten draws, 0 to 2 write, 3 and 4 read, and 5 adds a phone while there are fewer than
    // three. The rest, including a 5 with three phones, run one of the actions.
    const what = draw(10);
    // Just puts the message in the queue; `sendWaiting` at the end of the moment encrypts and
    // posts it.
    if (what < 3) written.push({ phone, person, id: randomUUID() });
    else if (what < 5) await isDone(phone, () => read(phone, person));
    else if (what === 5 && person.phones.length < MOST_PHONES) await addPhone(person);
    else await isDone(phone, () => actions[pick(Object.keys(actions))]!(phone, person));
    await sendWaiting();
  }

  // From here on nothing is lost, so whatever still fails has to come right through the tries
  // alone.
  lostInHundred = 0;
  for (const person of people) {
    // The last one has nothing but the password.
    await addPhone(person);
    // Phones that are locked, the new one among them, are opened with the password, since the
    // promise holds for open vaults.
    for (const phone of person.phones) {
      const { state } = await phone.getMessageRecoveryStatus(person.id);
      if (state === 'locked') await phone.unlockMessageRecovery(person.id, KIND, PASSWORD);
    }
  }
  // One may have to hear first that its device was removed, or that the others have changed.
  for (let tries = 0; tries < 4; tries += 1) await sendWaiting();
  // Sorted on both sides, so the order of messages isn't tested here. A missing message or one
  // that appears twice still makes the lists differ.
  const all = written.map(({ id }) => id).sort();
  for (const person of people) {
    for (const phone of person.phones) {
      expect((await read(phone, person)).sort()).toEqual(all);
      phone.resetMessageE2eeMemory();
    }
  }
}

const first = Number(process.env.SEED ?? 0);
/**
 * A given `SEED` tells that one story, and `SEED=0` works too because the text `0` counts as true.
 * Without it the seeds run from 0, so three stories by default: 0, 1 and 2.
 */
const count = process.env.SEED ? 1 : Number(process.env.STORIES ?? 3);

// Each in a test of its own, since the service begins anew with each.
it.each(Array.from({ length: count }, (_, at) => first + at))(
  'keeps every message readable in the story with SEED=%i',
  tellStory,
  120_000,
);
