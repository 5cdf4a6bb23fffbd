import type { LocalDate } from '@/core/localDate';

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

const toNumber = (text: string): number => {
  const number = Number(text);
  return Number.isFinite(number) ? number : 0;
};

export const isLocalDate = (text: string): text is LocalDate => /^\d{4}-\d{2}-\d{2}$/.test(text);

/** "5,2" is 5.2 km. */
const distanceOf = ({ distance }: RunForm) => Math.round(toNumber(distance.replace(',', '.')) * 1000);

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
  if (!(distance > 0)) return { problem: { title: 'Missing distance', message: 'Enter the distance in km.' } };
  const duration = parseDuration(form.time);
  if (!duration) return { problem: { title: 'Invalid time', message: 'Enter time like 45:30 or 1:05:20.' } };
  const date = form.date.trim();
  if (!isLocalDate(date)) return { problem: { title: 'Invalid date', message: 'Use YYYY-MM-DD.' } };
  return {
    request: {
      date,
      distance_m: distance,
      duration_s: duration,
      run_type: form.runType,
      avg_hr: toNumber(form.heartRate) || null,
      notes: form.notes.trim(),
      shoe: form.shoeId,
    },
  };
}
