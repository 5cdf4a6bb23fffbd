/*
 * Turns a runner's standing into a board row with kilometres as its value.
 */
import { memo } from 'react';

import { countOf } from '@/core/format';
import { kilometresBare } from '@/running/format';

import type { RunnerStanding } from '../records';
import { BoardRow } from './BoardRow';

export interface RunnerStandingRowProps {
  standing: RunnerStanding;
  onPress(username: string): void;
}

/**
 * `memo` spares a redraw only while `standing` and `onPress` stay the same references.
 */
export const RunnerStandingRow = memo(function RunnerStandingRow({ standing, onPress }: RunnerStandingRowProps) {
  const { km, verifiedKm, runs } = standing;
  // 12 km with 10 verified gets the addition; 12 of 12 doesn't.
  const note = `${countOf(runs, 'run')}${km > verifiedKm ? ' · incl. self-reported' : ''}`;
  return <BoardRow athlete={standing} value={kilometresBare(km * 1000, 1)} unit="km" note={note} onPress={onPress} />;
});
