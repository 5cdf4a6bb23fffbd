// One-time keys let somebody begin a session with a device that is asleep. Without any, nobody new can write to it.
import { now } from '../../clock';
import type { Data } from '../../data';
import { defineTable } from '../../table';

/** Spent ones stay, so that none is ever given out again. */
interface OneTimeKey {
  id: string;
  deviceId: string;
  keyId: string;
  publicKey: string;
  spent: boolean;
  /** Who has got it, and when; missing in keys that were given out before this was noted. */
  claimedBy?: number;
  claimedAt?: string;
}

const oneTimeKeys = defineTable<OneTimeKey>('messageOneTimeKeys', String);

type Owner = Readonly<{ deviceId: string }>;

const keysOf = (data: Data, { deviceId }: Owner) => data.table(oneTimeKeys).having('deviceId', deviceId);
const unspentKeys = (data: Data, device: Owner) => keysOf(data, device).filter(({ spent }) => !spent);

export const oneTimeKeyCount = (data: Data, device: Owner): number => unspentKeys(data, device).length;

/** Time for the device to bring more. */
const FEW_KEYS = 12;
export const isLowOnKeys = (data: Data, device: Owner): boolean => oneTimeKeyCount(data, device) < FEW_KEYS;

/** A device sends its keys again when it heard no answer. */
export function addOneTimeKeys(data: Data, device: Owner, keys: Record<string, string>): void {
  const known = new Set(keysOf(data, device).map(({ publicKey }) => publicKey));
  for (const [keyId, publicKey] of Object.entries(keys)) {
    if (!known.has(publicKey)) {
      data.table(oneTimeKeys).insert({ deviceId: device.deviceId, keyId, publicKey, spent: false });
    }
  }
}

const DAY_MS = 24 * 60 * 60 * 1000;
/** Enough for all devices of one person and for many a lost answer. The others are for everybody else. */
const MOST_CLAIMS_A_DAY = 10;

/** A key that nobody else gets; null when the device has none left, or none for this person today. */
export function claimOneTimeKey(
  data: Data,
  device: Owner,
  personId: number,
): { keyId: string; publicKey: string } | null {
  const since = new Date(Date.now() - DAY_MS).toISOString();
  const isRecent = ({ claimedAt = '', claimedBy }: Readonly<OneTimeKey>) => claimedBy === personId && claimedAt > since;
  if (keysOf(data, device).filter(isRecent).length >= MOST_CLAIMS_A_DAY) return null;
  const [key] = unspentKeys(data, device);
  if (!key) return null;
  data.table(oneTimeKeys).update(key.id, { spent: true, claimedBy: personId, claimedAt: now() });
  return { keyId: key.keyId, publicKey: key.publicKey };
}

export function dropOneTimeKeys(data: Data, device: Owner): void {
  for (const { id } of unspentKeys(data, device)) data.table(oneTimeKeys).update(id, { spent: true });
}
