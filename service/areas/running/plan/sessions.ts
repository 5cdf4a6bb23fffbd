import type { RunType } from '../records';
import type { PaceBand, Paces } from './fitness';

/** One step of a session, as the app's guide reads it. */
export interface Step {
  /** "work" is what is hard, "steady" a whole run at one effort. */
  kind: 'warmup' | 'work' | 'recover' | 'cooldown' | 'steady';
  label: string;
  durationS: number | null;
  distanceM: number | null;
  paceLoSPerKm: number | null;
  paceHiSPerKm: number | null;
  reps: number | null;
  restS: number | null;
}

/** What there is to run on a day. */
export interface Session {
  runType: RunType;
  distanceKm: number;
  /** Of its hard part, where it has one; null where only the time counts. */
  pace: PaceBand | null;
  /** What the whole run comes to, with its easy parts. */
  wholePace: PaceBand | null;
  /** Where the time on one's feet is what counts; null where the distance does. */
  timeS: number | null;
  structure: string | null;
  steps: Step[];
  briefing: string;
}

export const step = (kind: Step['kind'], label: string, values: Partial<Step>): Step => ({
  kind,
  label,
  durationS: null,
  distanceM: null,
  paceLoSPerKm: null,
  paceHiSPerKm: null,
  reps: null,
  restS: null,
  ...values,
});

const at = ([paceLoSPerKm, paceHiSPerKm]: PaceBand) => ({ paceLoSPerKm, paceHiSPerKm });
const middle = ([fast, slow]: PaceBand) => (fast + slow) / 2;
export const toTenth = (value: number) => Math.round(value * 10) / 10;

export function steadyRun(runType: 'easy' | 'long', distanceKm: number, paces: Paces, briefing: string): Session {
  const pace = paces[runType];
  const label = runType === 'long' ? 'Long and easy, at a pace you can talk at' : 'Easy, at a pace you can talk at';
  return {
    runType,
    distanceKm,
    pace,
    wholePace: pace,
    timeS: null,
    structure: null,
    steps: [step('steady', label, { distanceM: distanceKm * 1000, ...at(pace) })],
    briefing,
  };
}

/** For who isn't quite well: shorter, and without anything hard. */
export const madeEasy = ({ distanceKm }: Session, paces: Paces): Session =>
  steadyRun(
    'easy',
    Math.max(1, Math.round(distanceKm * 1.4) / 2),
    paces,
    'You said that you are not at your best today. An easy run keeps the habit and costs nothing; the plan goes on from here.',
  );

const WARM_UP_S = 600;
const COOL_DOWN_S = 300;

/** A hard part between ten easy minutes and five. */
function between(runType: 'tempo' | 'interval', work: Step, workKm: number, workS: number, paces: Paces) {
  const easy = middle(paces.easy);
  const distanceKm = toTenth((WARM_UP_S + COOL_DOWN_S) / easy + workKm);
  const whole = (WARM_UP_S + COOL_DOWN_S + workS) / distanceKm;
  return {
    runType,
    distanceKm,
    pace: paces[runType],
    wholePace: [Math.round(whole - 10), Math.round(whole + 10)] as const,
    timeS: null,
    steps: [
      step('warmup', '10 min easy warm-up', { durationS: WARM_UP_S, ...at(paces.easy) }),
      work,
      step('cooldown', '5 min easy cool-down', { durationS: COOL_DOWN_S, ...at(paces.easy) }),
    ],
  };
}

const within = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value));

export function tempoRun(workKm: number, paces: Paces): Session {
  const pace = middle(paces.tempo);
  const minutes = 5 * within(Math.round((workKm * pace) / 300), 2, 8);
  const work = step('work', `${minutes} min tempo — comfortably hard`, { durationS: minutes * 60, ...at(paces.tempo) });
  return {
    ...between('tempo', work, (minutes * 60) / pace, minutes * 60, paces),
    structure: `10 min easy · ${minutes} min comfortably hard · 5 min easy`,
    briefing:
      'Running comfortably hard teaches your body to clear what makes legs heavy. It is the pace you could just hold for an hour, so the end should feel like the beginning.',
  };
}

const REPETITIONS = [
  { metres: 800, restS: 90 },
  { metres: 1000, restS: 120 },
  { metres: 400, restS: 60 },
] as const;

/** `turn` goes through the lengths of which the work holds three, so that no two weeks are alike. */
export function intervalRun(workKm: number, turn: number, paces: Paces): Session {
  const fitting = REPETITIONS.filter(({ metres }) => metres === 400 || 3 * metres <= 1000 * workKm);
  const { metres, restS } = fitting[Math.floor(turn) % fitting.length]!;
  const reps = within(Math.round((workKm * 1000) / metres), metres === 400 ? 5 : 3, 12);
  const km = (reps * metres) / 1000;
  const rests = (reps - 1) * restS;
  const work = step('work', `${reps} × ${metres} m hard`, { distanceM: metres, reps, restS, ...at(paces.interval) });
  return {
    ...between('interval', work, km + rests / paces.jogSPerKm, km * middle(paces.interval) + rests, paces),
    structure: `10 min easy · ${reps} × ${metres} m hard / ${restS} s jog · 5 min easy`,
    briefing:
      'Short and fast with a jog in between: this is what raises your top speed, and it makes every slower pace feel easier. Keep the last repetition as quick as the first.',
  };
}

export function raceRun(distanceM: number, pace: PaceBand): Session {
  const distanceKm = toTenth(distanceM / 1000);
  return {
    runType: 'race',
    distanceKm,
    pace,
    wholePace: pace,
    timeS: null,
    structure: 'Start calmly, find your pace, and leave something for the last kilometre',
    steps: [step('work', 'Race', { distanceM, ...at(pace) })],
    briefing: 'This is the day that all the others were for. The first kilometre should feel almost too slow.',
  };
}
