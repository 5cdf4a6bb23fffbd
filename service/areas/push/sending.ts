import type { PushCategory } from '../../../src/core/contract/notifications';
import type { Data } from '../../data';
import { deliver } from './lines';
import { preferencesOf } from './preferences';
import { pushRegistrations, type Push, type PushRegistration } from './records';

/** To all devices of a person, unless they don't want to hear of such things. What has no category always goes out. */
export function pushTo(
  data: Data,
  personId: number,
  category: PushCategory | null,
  pushFor: (registration: Readonly<PushRegistration>) => Push,
): void {
  if (category && !preferencesOf(data, personId)[category]) return;
  for (const registration of data.table(pushRegistrations).having('personId', personId)) {
    deliver(data, registration, pushFor(registration));
  }
}
