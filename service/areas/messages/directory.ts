import type { Data } from '../../data';
import { devicesOf, isTrusted } from './devices';
import type { Conversation } from './records';
import { currentVault } from './vaults';

/**
 * Whom a message of this conversation is encrypted for: its members' devices and recovery vaults. Devices of people who
 * signed out belong to it, so that what is sent meanwhile opens after the next sign-in.
 */
export const directoryOf = (data: Data, { memberIds }: Readonly<Conversation>) => ({
  devices: memberIds.flatMap((id) => devicesOf(data, id).filter(isTrusted)),
  vaults: memberIds.flatMap((id) => currentVault(data, id) ?? []),
});
