/*
 * Keeps each person's choice of pushes, falling back on the defaults for whoever has no row.
 */
import { PUSH_DEFAULTS, type PushPreferences } from '../../../src/core/contract/notifications';
import type { Data } from '../../data';
import { defineTable } from '../../table';

/** Only of people who have changed something. */
const pushPreferences = defineTable<PushPreferences & { id: string; personId: number }>('pushPreferences', String);

const keptOf = (data: Data, personId: number) => data.table(pushPreferences).find((row) => row.personId === personId);

export function preferencesOf(data: Data, wantedId: number): PushPreferences {
  // Later spreads win: defaults first, then what was kept. `id` and `personId` are named only to
  // keep them out of the answer.
  const { id, personId, ...preferences } = { id: '', personId: wantedId, ...PUSH_DEFAULTS, ...keptOf(data, wantedId) };
  return preferences;
}

export function changePreferences(data: Data, personId: number, changed: Partial<PushPreferences>): void {
  const kept = keptOf(data, personId);
  // Touches just the changed categories; earlier choices stay.
  if (kept) data.table(pushPreferences).update(kept.id, changed);
  else data.table(pushPreferences).insert({ ...PUSH_DEFAULTS, ...changed, personId });
}
