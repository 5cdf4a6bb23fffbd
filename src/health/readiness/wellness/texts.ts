/*
 * Turns the server's codes and figures into the words and short forms the readiness screens show.
 * `tileDetail` picks the one measurement that belongs to a signal and hands it to that signal's
 * helper, which sorts it into a phrase by thresholds. Unknown values end as an empty string, so
 * that callers can leave the line out.
 */
import { writeDay } from '@/core/format';
import type { LocalDate } from '@/core/localDate';
import { twoDigits } from '@/core/numbers';

import type { ReadinessComponent } from '../records';

/** What the server writes as "go_easier". */
export const spaced = (code: string): string => code.replaceAll('_', ' ');

const VETOES: Readonly<Record<string, string>> = {
  hrv_suppressed: 'HRV is sharply suppressed — this pattern often precedes illness. Rest today.',
  resting_hr_spike: 'Resting heart rate is well above your baseline — treat today as recovery.',
};

/**
 * A code without a text of its own is still readable: "low_sleep" would come out as "low sleep".
 */
export const vetoText = (code: string): string => VETOES[code] ?? spaced(code);

/** For those whose nights have stopped to arrive. */
export const WEAR_IT = 'Wear your watch tonight and let it sync, and your readiness score is back tomorrow.';

/** "7h 05m" */
export function fmtSleep(minutes: number): string {
  // Rounded before it is split: 59.6 minutes become 60 and so "1h 00m", where rounding the rest
  // alone would give "0h 60m".
  const whole = Math.round(minutes);
  return `${Math.floor(whole / 60)}h ${twoDigits(whole % 60)}m`;
}

/** "Mon 4" */
export const shortDay = (day: LocalDate): string =>
  `${writeDay(day, { weekday: 'short' })} ${writeDay(day, { day: 'numeric' })}`;

/**
 * The lower limits belong to the worse phrase: -1 is already "well below" and -0.4 "a bit below",
 * while 0.4 counts as above.
 */
function hrvDetail(z: number): string {
  if (z <= -1) return 'well below your usual — recover';
  if (z <= -0.4) return 'a bit below your usual';
  return z < 0.4 ? 'around your usual' : 'above your usual — good sign';
}

function restingHrDetail(deltaBpm: number): string {
  // Rounding comes before the comparison, so 1.4 beats become 1 and read as usual, while 1.5
  // become 2 and are told. The sign only picks the word: -3.2 gives "3 beats below".
  const beats = Math.round(Math.abs(deltaBpm));
  return beats < 2 ? 'right at your usual' : `${beats} beats ${deltaBpm > 0 ? 'above' : 'below'} your usual`;
}

/**
 * Each upper limit belongs to the calmer phrase, so 1.3 still builds. Above that the factor is
 * added: 1.42 gives "ramping fast — 1.4×", 1.6 gives "spiking — 1.6×".
 */
function loadDetail(acwr: number): string {
  if (acwr <= 0.8) return 'training light lately — fresh';
  if (acwr <= 1.3) return 'building at a safe rate';
  return `${acwr <= 1.5 ? 'ramping fast' : 'spiking'} — ${acwr.toFixed(1)}× your usual week`;
}

/** What a signal's score comes from, in plain words; empty when that isn't known. */
export function tileDetail({ key, z, deltaBpm, debt7dHours, acwr, ...sleep }: ReadinessComponent): string {
  // Compared with null, as 0 is a real value here and means "around your usual".
  if (key === 'hrv') return z === null ? '' : hrvDetail(z);
  if (key === 'rhr') return deltaBpm === null ? '' : restingHrDetail(deltaBpm);
  if (key === 'load') return acwr === null ? '' : loadDetail(acwr);
  const { lastNightMin, nightBeforeMin } = sleep;
  // Only sleep is left by now. Parts that are unknown, and a debt of 0.2 hours or less, become
  // false and are filtered out: 430 minutes, null and 3.2 hours give "7h 10m last night · 3.2h
  // short this week".
  return [
    lastNightMin !== null && `${fmtSleep(lastNightMin)} last night`,
    nightBeforeMin !== null && `${fmtSleep(nightBeforeMin)} the night before`,
    debt7dHours !== null && debt7dHours > 0.2 && `${debt7dHours.toFixed(1)}h short this week`,
  ]
    .filter(Boolean)
    .join(' · ');
}

/**
 * The limits 80, 60 and 40 are written out in the text, so a change to the bands has to be made
 * here too.
 */
export const GLOSSARY = [
  {
    term: 'Score',
    text: 'One number from 0 to 100 for how ready your body is to train today. From 80 push, from 60 train as planned, from 40 go easier, below that recover.',
  },
  {
    term: 'HRV',
    text: 'Heart rate variability: the tiny gaps between your heartbeats while you sleep. Above your usual means recovered; a sharp drop means stress, fatigue or an illness on its way.',
  },
  {
    term: 'Resting HR',
    text: 'Your heart rate while you sleep. A few beats above your usual is an early sign of fatigue; well above it can mean that you are getting sick.',
  },
  {
    term: 'Sleep',
    text: "Last night against a need of about 8 hours, and the sleep you missed over the whole week: your sleep debt. One great night doesn't erase a short week.",
  },
  {
    term: 'Training load',
    text: 'How much the running and walking of the last 7 days ask of you, against what your body is used to over the last month. Ramping much faster than usual raises the risk of injury; walks count only lightly.',
  },
  { term: 'Limiter', text: 'The signal that drags your score down most today: the first thing to fix.' },
  {
    term: 'Confidence',
    text: 'How many of the key signals your watch delivered today. With fewer signals the score is less certain.',
  },
] as const;
