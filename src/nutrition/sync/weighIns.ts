import { client } from '@/core/api/client';
import type { LocalDate } from '@/core/localDate';
import { defineAction } from '@/core/queue/defineAction';
import { discardFailedAction } from '@/core/queue/store';

import { normalizeWeight, type WeightEntry } from '../coachRecords';
import { WEIGHT_PATH } from './paths';
import type { Answers } from './types';

export interface WeighIn {
  date: LocalDate;
  weightKg: number;
}

const withWeight = ({ weights, ...answers }: Answers, entry: WeightEntry): Answers => ({
  ...answers,
  weights: [entry, ...weights.filter(({ date }) => date !== entry.date)],
});

/** There is one a day, so a later one of the same day corrects it. */
export const queueWeighIn = defineAction<WeighIn, Answers, WeightEntry>('weight.log', {
  strategy: 'replace',
  dedupeKey: ({ date }) => `weight.log:${date}`,
  keepsRefused: true,
  change: (answers, { date, weightKg }) => withWeight(answers, { id: '', date, weight_kg: weightKg }),
  reconcile: withWeight,
  async send({ date, weightKg }) {
    const { data } = await client.post(WEIGHT_PATH, { date, weight_kg: weightKg });
    // Tried again, one that was refused before would undo this one.
    for (const { id, payload } of queueWeighIn.refused()) if (payload.date === date) void discardFailedAction(id);
    return normalizeWeight(data);
  },
});
