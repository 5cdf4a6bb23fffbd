import { createSessionMap } from '../../runtime/current';
import { MessageE2eeError } from '../../runtime/errors';
import type { MessageE2eeState } from '../../runtime/types';
import { inVault } from '../inVault';
import { fetchPinnedVault } from '../serverVault';
import { readPin } from './pin';

interface Vault {
  epoch: number;
  recoveryPublicKey: string;
}

const isSame = (a: Vault, b: Vault) => a.epoch === b.epoch && a.recoveryPublicKey === b.recoveryPublicKey;

/** Vaults that descend from the pinned one, by their keys. This device has yet to open them. */
const checked = createSessionMap<string, Vault>();

/**
 * With each message the server names the vault of its sender, to which the message's key is sealed too. With one of its
 * own it could read whatever this device writes, so another one than the pinned has to descend from that.
 */
export async function assertOwnVault(state: MessageE2eeState, named: Vault): Promise<void> {
  const pin = await readPin(state);
  const known = checked.get(named.recoveryPublicKey);
  if (!pin || isSame(pin, named) || (known && isSame(known, named))) return;
  await inVault(state.userId, async (current) => {
    const record = await fetchPinnedVault(current);
    if (record && isSame(record, named)) return void checked.set(named.recoveryPublicKey, named);
    throw new MessageE2eeError(
      "This message wasn't sent: the server named a recovery vault that isn't yours.",
      // It may have been replaced at this very moment. The message is encrypted once more for whoever is named then.
      'message_delivery_directory_changed',
    );
  });
}
