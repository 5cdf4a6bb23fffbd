import { useCallback, useState } from 'react';

import { useLoadWhenShown } from '@/shell/useLoadWhenShown';

import type { IntakeHistoryDay } from '../coachRecords';
import { useNutritionStore } from '../store';

type Answer = readonly IntakeHistoryDay[] | 'failed';

/** The days of a range, once there is an answer. Each range keeps its own, so a late one of another shows nowhere. */
export function useHistory(range: number) {
  const fetchHistory = useNutritionStore((store) => store.fetchHistory);
  const [answers, setAnswers] = useState<Partial<Record<number, Answer>>>({});

  const load = useCallback(async () => {
    try {
      const days = await fetchHistory(range);
      setAnswers((others) => ({ ...others, [range]: days }));
    } catch {
      // What was there before stays.
      setAnswers((others) => ({ ...others, [range]: others[range] ?? 'failed' }));
    }
  }, [fetchHistory, range]);
  useLoadWhenShown(load);

  const retry = () => {
    setAnswers((others) => ({ ...others, [range]: undefined }));
    void load();
  };
  const answer = answers[range];
  return { days: answer === 'failed' ? undefined : answer, hasFailed: answer === 'failed', retry };
}
