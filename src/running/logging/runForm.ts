import type { LocalDate } from '@/core/localDate';

import { readNumber, type NumberKind } from '@/shell/form/typedNumber';

import type { RunLogRequest, RunType } from '../records';
import { parseDuration } from './parseDuration';

/** What was typed and chosen, as it stands in the form. */
export interface RunForm {
  distance: string;
  time: string;
  runType: RunType;
  date: string;
  heartRate: string;
  notes: string;
  shoeId: string | null;
}

export const DISTANCE: NumberKind = { toThousandths: true, min: 0.01, max: 500, unit: 'km' };
export const HEART_RATE: NumberKind = { whole: true, min: 30, max: 250, unit: 'bpm' };

/** Nobody walks slower: "2730" is 2730 minutes, and was meant to be 27:30. */
const SLOWEST_S_PER_KM = 3600;

export const isLocalDate = (text: string): text is LocalDate => /^\d{4}-\d{2}-\d{2}$/.test(text);

const distanceOf = ({ distance }: RunForm) => Math.round((readNumber(distance, DISTANCE).value ?? 0) * 1000);

/** Null until both the distance and the time are there. */
export function paceOf(form: RunForm): number | null {
  const metres = distanceOf(form);
  const seconds = parseDuration(form.time);
  return metres > 0 && seconds ? seconds / (metres / 1000) : null;
}

type Checked =
  | { request: RunLogRequest; problem?: undefined }
  | { request?: undefined; problem: { title: string; message: string } };

/** What is sent to save the run, or the first thing that is wrong with the form. */
export function checkRunForm(form: RunForm): Checked {
  const distance = distanceOf(form);
  if (!(distance > 0)) {
    const { problem } = readNumber(form.distance, DISTANCE);
    return { problem: { title: 'Missing distance', message: problem || 'Enter the distance in km.' } };
  }
  const duration = parseDuration(form.time);
  if (!duration || duration / (distance / 1000) > SLOWEST_S_PER_KM)
    return { problem: { title: 'Invalid time', message: 'Enter time like 45:30 or 1:05:20.' } };
  const heartRate = readNumber(form.heartRate, HEART_RATE);
  if (heartRate.problem) return { problem: { title: 'Invalid heart rate', message: heartRate.problem } };
  const date = form.date.trim();
  if (!isLocalDate(date)) return { problem: { title: 'Invalid date', message: 'Use YYYY-MM-DD.' } };
  return {
    request: {
      date,
      distance_m: distance,
      duration_s: duration,
      run_type: form.runType,
      avg_hr: heartRate.value,
      notes: form.notes.trim(),
      shoe: form.shoeId,
    },
  };
}
