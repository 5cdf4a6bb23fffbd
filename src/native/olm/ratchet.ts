// One-to-one sessions in the public Olm format, version 1: triple Diffie-Hellman, then the double ratchet. Everything here
// is synchronous and changes nothing it is given, so that a caller can keep a whole step or none of it.
import { cbc } from '@noble/ciphers/aes.js';
import { ed25519, x25519 } from '@noble/curves/ed25519.js';
import { hkdf } from '@noble/hashes/hkdf.js';
import { hmac } from '@noble/hashes/hmac.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { concatBytes, utf8ToBytes as utf8 } from '@noble/hashes/utils.js';

import type { RandomBytes } from '../random/types';
import { from64, to64 } from './base64';
import { field, isSame, keyIn, numberField, readFields, VERSION } from './wire';

/** All keys are base64 texts. */
export interface KeyPair {
  secret: string;
  public: string;
}
export interface Account {
  identity: KeyPair;
  signing: KeyPair;
  oneTimeKeys: Record<string, KeyPair>;
}
interface Chain {
  key: string;
  index: number;
}
export interface Session {
  id: string;
  rootKey: string;
  /** Missing until this side answers the other's newest ratchet key. */
  sending?: Chain & { ratchet: KeyPair };
  /** The newest first. */
  receiving: (Chain & { ratchetKey: string })[];
  /** Goes along with every message until the other side has answered. */
  greeting?: Greeting;
}
interface Greeting {
  oneTimeKey: string;
  baseKey: string;
  identityKey: string;
}
export interface Envelope {
  /** 0 for a message that carries the greeting. */
  messageType: number;
  ciphertext: string;
}

/** A message whose key was used up: its session is in order. */
export class OpenedBefore extends Error {}

/** A conversation may run this far ahead in one direction and still be opened from its newest message backwards. */
const MAX_SKIPPED = 5000;
/** A message may arrive this many answers late. */
const MAX_CHAINS = 20;
const MAC_LENGTH = 8;

/** The fields of a message, and of the greeting around it. */
const MESSAGE = { ratchetKey: 0x0a, index: 0x10, ciphertext: 0x22 };
const GREETING = { oneTimeKey: 0x0a, baseKey: 0x12, identityKey: 0x1a, message: 0x22 };

export const newKeyPair = (random: RandomBytes): KeyPair => {
  const secret = random(32);
  return { secret: to64(secret), public: to64(x25519.getPublicKey(secret)) };
};
export const newSigningPair = (random: RandomBytes): KeyPair => {
  const secret = random(32);
  return { secret: to64(secret), public: to64(ed25519.getPublicKey(secret)) };
};
export const sign = (account: Account, text: string): string =>
  to64(ed25519.sign(utf8(text), from64(account.signing.secret)));

const agree = (own: KeyPair, theirs: string) => x25519.getSharedSecret(from64(own.secret), from64(theirs));

function derive(secret: Uint8Array, salt: Uint8Array | undefined, info: string): { rootKey: string; key: string } {
  const bytes = hkdf(sha256, secret, salt, utf8(info), 64);
  return { rootKey: to64(bytes.subarray(0, 32)), key: to64(bytes.subarray(32)) };
}
const turnRatchet = (rootKey: string, own: KeyPair, theirs: string) =>
  derive(agree(own, theirs), from64(rootKey), 'OLM_RATCHET');
const messageKey = (chain: Chain) => hmac(sha256, from64(chain.key), Uint8Array.of(1));
const advance = <Kind extends Chain>(chain: Kind): Kind => ({
  ...chain,
  key: to64(hmac(sha256, from64(chain.key), Uint8Array.of(2))),
  index: chain.index + 1,
});
function cipherKeys(key: Uint8Array) {
  const bytes = hkdf(sha256, key, undefined, utf8('OLM_KEYS'), 80);
  return { aes: bytes.subarray(0, 32), mac: bytes.subarray(32, 64), iv: bytes.subarray(64) };
}
const idOf = ({ identityKey, baseKey, oneTimeKey }: Greeting) =>
  to64(sha256(concatBytes(from64(identityKey), from64(baseKey), from64(oneTimeKey))));

function readGreeting(ciphertext: string): { greeting: Greeting; message: Uint8Array } {
  const { texts } = readFields(from64(ciphertext));
  const message = texts[GREETING.message];
  if (!message) throw new Error('Message is cut off');
  const greeting = {
    oneTimeKey: keyIn(texts, GREETING.oneTimeKey),
    baseKey: keyIn(texts, GREETING.baseKey),
    identityKey: keyIn(texts, GREETING.identityKey),
  };
  return { greeting, message };
}

export function startSession(account: Account, identityKey: string, oneTimeKey: string, random: RandomBytes): Session {
  const base = newKeyPair(random);
  const ratchet = newKeyPair(random);
  const secret = concatBytes(agree(account.identity, oneTimeKey), agree(base, identityKey), agree(base, oneTimeKey));
  const { rootKey, key } = derive(secret, undefined, 'OLM_ROOT');
  const greeting = { oneTimeKey, baseKey: base.public, identityKey: account.identity.public };
  return { id: idOf(greeting), rootKey, sending: { ratchet, key, index: 0 }, receiving: [], greeting };
}

/** Which session a first message belongs to. */
export const sessionIdOf = (ciphertext: string): string => idOf(readGreeting(ciphertext).greeting);

/** The session that somebody's first message opens, and the name of the one-time key that it uses up. */
export function acceptSession(account: Account, identityKey: string, ciphertext: string) {
  const { greeting, message } = readGreeting(ciphertext);
  if (greeting.identityKey !== to64(from64(identityKey))) throw new Error('Message names another sender');
  const found = Object.entries(account.oneTimeKeys).find(([, pair]) => pair.public === greeting.oneTimeKey);
  if (!found) throw new Error('BAD_MESSAGE_KEY_ID');
  const [usedKey, own] = found;
  const { baseKey } = greeting;
  const secret = concatBytes(agree(own, identityKey), agree(account.identity, baseKey), agree(own, baseKey));
  const { rootKey, key } = derive(secret, undefined, 'OLM_ROOT');
  const ratchetKey = keyIn(readFields(message.subarray(0, -MAC_LENGTH)).texts, MESSAGE.ratchetKey);
  const session: Session = { id: idOf(greeting), rootKey, receiving: [{ ratchetKey, key, index: 0 }] };
  return { session, usedKey };
}

export function encrypt(session: Session, plaintext: string, random: RandomBytes) {
  let { sending, rootKey } = session;
  if (!sending) {
    const ratchet = newKeyPair(random);
    const turned = turnRatchet(rootKey, ratchet, session.receiving[0]!.ratchetKey);
    rootKey = turned.rootKey;
    sending = { ratchet, key: turned.key, index: 0 };
  }
  const { aes, mac, iv } = cipherKeys(messageKey(sending));
  const payload = concatBytes(
    Uint8Array.of(VERSION),
    field(MESSAGE.ratchetKey, from64(sending.ratchet.public)),
    numberField(MESSAGE.index, sending.index),
    field(MESSAGE.ciphertext, cbc(aes, iv).encrypt(utf8(plaintext))),
  );
  const message = concatBytes(payload, hmac(sha256, mac, payload).subarray(0, MAC_LENGTH));
  const next: Session = { ...session, rootKey, sending: advance(sending) };
  const envelope = session.greeting
    ? { messageType: 0, ciphertext: to64(greet(session.greeting, message)) }
    : { messageType: 1, ciphertext: to64(message) };
  return { session: next, envelope };
}

const greet = ({ oneTimeKey, baseKey, identityKey }: Greeting, message: Uint8Array) =>
  concatBytes(
    Uint8Array.of(VERSION),
    field(GREETING.oneTimeKey, from64(oneTimeKey)),
    field(GREETING.baseKey, from64(baseKey)),
    field(GREETING.identityKey, from64(identityKey)),
    field(GREETING.message, message),
  );

function open(key: Uint8Array, message: Uint8Array, ciphertext: Uint8Array): string {
  const { aes, mac, iv } = cipherKeys(key);
  const payload = message.subarray(0, -MAC_LENGTH);
  if (!isSame(hmac(sha256, mac, payload).subarray(0, MAC_LENGTH), message.subarray(-MAC_LENGTH))) {
    throw new Error('Message was changed or belongs to another session');
  }
  return new TextDecoder().decode(cbc(aes, iv).decrypt(ciphertext));
}

function readMessage(envelope: Envelope) {
  const message = envelope.messageType === 0 ? readGreeting(envelope.ciphertext).message : from64(envelope.ciphertext);
  const { numbers, texts } = readFields(message.subarray(0, -MAC_LENGTH));
  return {
    message,
    ratchetKey: keyIn(texts, MESSAGE.ratchetKey),
    index: numbers[MESSAGE.index] ?? 0,
    ciphertext: texts[MESSAGE.ciphertext] ?? new Uint8Array(),
  };
}
const placeOf = (ratchetKey: string, index: number) => `${ratchetKey}:${index}`;

/** The name under which `decrypt` left the message's key, should a later message have been opened before it. */
export function placeOfMessage(envelope: Envelope): string {
  const { ratchetKey, index } = readMessage(envelope);
  return placeOf(ratchetKey, index);
}

/** Opens a message with the key that was left for it; the key is used up. */
export function openWithLeftKey(key: string, envelope: Envelope): string {
  const { message, ciphertext } = readMessage(envelope);
  return open(from64(key), message, ciphertext);
}

/**
 * Throws when the message doesn't belong to the session or was changed; the session then stays as it was. `left` are the
 * keys of messages that this one has overtaken, to be kept until they arrive.
 */
export function decrypt(session: Session, envelope: Envelope) {
  const { message, ratchetKey, index, ciphertext } = readMessage(envelope);
  let next = session;
  let chain = session.receiving.find((one) => one.ratchetKey === ratchetKey);
  const isKnown = chain !== undefined;
  if (!chain) {
    if (!session.sending) throw new Error('Message belongs to another session');
    const { rootKey, key } = turnRatchet(session.rootKey, session.sending.ratchet, ratchetKey);
    chain = { ratchetKey, key, index: 0 };
    next = { ...session, rootKey, sending: undefined };
  }
  if (index < chain.index) throw new OpenedBefore('Message was opened before');
  if (index - chain.index > MAX_SKIPPED) throw new Error('Message is too far ahead');
  const overtaken: Chain[] = [];
  for (; chain.index < index; chain = advance(chain)) overtaken.push(chain);
  const plaintext = open(messageKey(chain), message, ciphertext);
  const left = Object.fromEntries(overtaken.map((at) => [placeOf(ratchetKey, at.index), to64(messageKey(at))]));
  const advanced = advance(chain);
  // A late message leaves its chain in its place: answers go to the newest ratchet key, which is that of the first.
  const receiving = isKnown
    ? session.receiving.map((one) => (one.ratchetKey === ratchetKey ? advanced : one))
    : [advanced, ...session.receiving].slice(0, MAX_CHAINS);
  const opened: Session = { ...next, receiving, greeting: undefined };
  return { session: opened, plaintext, left };
}
