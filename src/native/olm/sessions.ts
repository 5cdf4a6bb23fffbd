// The sessions that one account has with other devices.
import { sha256 } from '@noble/hashes/sha2.js';
import { utf8ToBytes as utf8 } from '@noble/hashes/utils.js';

import type { RandomBytes } from '../random/types';
import { from64, to64 } from './base64';
import * as ratchet from './ratchet';
import type { SealedRecords } from './sealedRecords';
import type { OlmEnvelope, OlmMessage, OlmPeer } from './types';

export const ACCOUNT = 'account';
export interface KeptAccount extends ratchet.Account {
  /** Ids of the one-time keys that the server doesn't have yet. */
  unpublished: string[];
}
interface KeptSession extends ratchet.Session {
  /**
   * The peer's when the session began: after its repair we no longer write in this one, but late messages still open.
   * Null after our own repair, for the same reason.
   */
  generation: number | null;
  /** Counts the messages that came in; the session heard last is the one to answer in. */
  heard: number;
}
/** Opens one message that a later one has overtaken. */
interface LeftKey {
  key: string;
  heard: number;
}

/** What others can make this device keep. Beyond it the oldest goes. */
const MAX_SESSIONS = 8;
const MAX_LEFT_KEYS = 10_000;

// As JSON, because others choose these ids: none can reach into the records of another one.
const nameOf = (peer: OlmPeer) => JSON.stringify([peer.deviceId, to64(from64(peer.identityKey))]);
const sessionsOf = (peer: OlmPeer) => `session|${nameOf(peer)}`;
const leftBy = (peer: OlmPeer) => `left|${nameOf(peer)}`;
const openedAs = (serverMessageId: string) => `opened|${JSON.stringify(serverMessageId)}`;

const codes = {
  /** The message itself is wrong, or its one-time key is gone. */
  decryption: 'E_OLM_DECRYPTION',
  /** A later message for which there is no session. */
  session: 'E_OLM_SESSION_UNAVAILABLE',
  /** Its key was used up, so its text was there already: the session is in order. */
  openedBefore: 'E_OLM_OPENED_BEFORE',
};

/** Blames the message for what fails in here, so whatever reads or writes records has to stay outside. */
function decipher<Result>(work: () => Result): Result {
  try {
    return work();
  } catch (error) {
    const code = error instanceof ratchet.OpenedBefore ? codes.openedBefore : codes.decryption;
    throw Object.assign(new Error((error as Error).message), { code });
  }
}

function unlessInvalid<Result>(work: () => Result): Result | null {
  try {
    return work();
  } catch {
    return null;
  }
}

/** The session heard last comes first. */
async function sessionsWith(records: SealedRecords, peer: OlmPeer): Promise<KeptSession[]> {
  const sessions = (await records.list<KeptSession>(sessionsOf(peer))).map(([, session]) => session);
  return sessions.sort((a, b) => b.heard - a.heard || (a.id < b.id ? -1 : 1));
}

export async function canWriteTo(records: SealedRecords, peer: OlmPeer): Promise<boolean> {
  if (!unlessInvalid(() => nameOf(peer))) return false;
  const sessions = await sessionsWith(records, peer);
  return sessions.some((one) => one.generation === peer.sessionGeneration);
}

/** Null when there is no session and no valid key to start one. */
export async function encryptFor(
  records: SealedRecords,
  account: KeptAccount,
  { oneTimeKey, plaintext, ...peer }: OlmMessage,
  random: RandomBytes,
): Promise<OlmEnvelope | null> {
  if (!unlessInvalid(() => nameOf(peer))) return null;
  const sessions = await sessionsWith(records, peer);
  const start = (): KeptSession | null => {
    const started = oneTimeKey && ratchet.startSession(account, peer.identityKey, oneTimeKey, random);
    return started ? { ...started, generation: peer.sessionGeneration, heard: sessions[0]?.heard ?? 0 } : null;
  };
  const session = sessions.find((one) => one.generation === peer.sessionGeneration) ?? unlessInvalid(start);
  if (!session) return null;
  const next = ratchet.encrypt(session, plaintext, random);
  records.write(sessionsOf(peer) + session.id, { ...session, ...next.session });
  return { deviceId: peer.deviceId, ...next.envelope };
}

/** Opening the same message again gives the same text, until it is forgotten. */
export async function openFrom(
  records: SealedRecords,
  account: KeptAccount,
  peer: OlmPeer,
  envelope: ratchet.Envelope,
  serverMessageId: string,
): Promise<string> {
  const { opened, place } = decipher(() => ({
    opened: openedAs(serverMessageId) + to64(sha256(utf8(JSON.stringify([nameOf(peer), envelope.ciphertext])))),
    place: leftBy(peer) + ratchet.placeOfMessage(envelope),
  }));
  const known = await records.read<string>(opened);
  if (known !== undefined) return known;

  const left = await records.read<LeftKey>(place);
  let plaintext: string;
  if (left) {
    plaintext = decipher(() => ratchet.openWithLeftKey(left.key, envelope));
    records.delete(place);
  } else {
    plaintext = await openInSession(records, account, peer, envelope);
  }
  records.write(opened, plaintext);
  return plaintext;
}

export async function forgetOpened(records: SealedRecords, serverMessageId: string): Promise<void> {
  for (const name of await records.names(openedAs(serverMessageId))) records.delete(name);
}

async function openInSession(
  records: SealedRecords,
  account: KeptAccount,
  peer: OlmPeer,
  envelope: ratchet.Envelope,
): Promise<string> {
  const sessions = await sessionsWith(records, peer);
  const { next, generation } =
    envelope.messageType === 0 ? greeted(records, account, peer, envelope, sessions) : answered(sessions, envelope);

  const heard = 1 + Math.max(0, ...sessions.map((session) => session.heard));
  records.write(sessionsOf(peer) + next.session.id, { ...next.session, generation, heard } satisfies KeptSession);
  const leaving = Object.entries(next.left);
  if (leaving.length > 0) await makeRoom(records, leftBy(peer), leaving.length);
  for (const [place, key] of leaving) records.write(leftBy(peer) + place, { key, heard } satisfies LeftKey);
  return next.plaintext;
}

interface Opened {
  next: ReturnType<typeof ratchet.decrypt>;
  generation: number | null;
}

/** Opens a message that carries a greeting: in the session it belongs to, or in a new one. */
function greeted(
  records: SealedRecords,
  account: KeptAccount,
  peer: OlmPeer,
  envelope: ratchet.Envelope,
  sessions: KeptSession[],
): Opened {
  const id = decipher(() => ratchet.sessionIdOf(envelope.ciphertext));
  const session = sessions.find((one) => one.id === id);
  if (session) return { next: decipher(() => ratchet.decrypt(session, envelope)), generation: session.generation };

  const { next, usedKey } = decipher(() => {
    const accepted = ratchet.acceptSession(account, peer.identityKey, envelope.ciphertext);
    return { next: ratchet.decrypt(accepted.session, envelope), usedKey: accepted.usedKey };
  });
  const { [usedKey]: _used, ...oneTimeKeys } = account.oneTimeKeys;
  const unpublished = account.unpublished.filter((one) => one !== usedKey);
  records.write(ACCOUNT, { ...account, oneTimeKeys, unpublished } satisfies KeptAccount);
  for (const { id: old } of sessions.slice(MAX_SESSIONS - 1)) records.delete(sessionsOf(peer) + old);
  return { next, generation: peer.sessionGeneration };
}

/** Opens a later message, which doesn't say to which of the sessions it belongs. */
function answered(sessions: KeptSession[], envelope: ratchet.Envelope): Opened {
  let wasOpened = false;
  for (const session of sessions) {
    try {
      return { next: ratchet.decrypt(session, envelope), generation: session.generation };
    } catch (error) {
      wasOpened ||= error instanceof ratchet.OpenedBefore;
    }
  }
  const code = wasOpened ? codes.openedBefore : codes.session;
  throw Object.assign(new Error('No session opens this message'), { code });
}

async function makeRoom(records: SealedRecords, prefix: string, count: number): Promise<void> {
  if ((await records.names(prefix)).length + count <= MAX_LEFT_KEYS) return;
  const known = await records.list<LeftKey>(prefix);
  known.sort(([, a], [, b]) => a.heard - b.heard);
  for (const [name] of known.slice(0, known.length + count - MAX_LEFT_KEYS)) records.delete(name);
}

/** For this device's own repair: nothing is written in these sessions any more, but late messages still open. */
export async function retireSessions(records: SealedRecords): Promise<void> {
  for (const [name, session] of await records.list<KeptSession>('session|')) {
    records.write(name, { ...session, generation: null } satisfies KeptSession);
  }
}
