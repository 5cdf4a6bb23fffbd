import { read } from '@/core/api/fields';
import type { LocalDate } from '@/core/localDate';

import { RACE_DISTANCES } from '../raceDistances';

/** A race on the runner's calendar. */
export interface PlanRace {
  /** Null for the plan's own goal, which can't be changed here. */
  id: string | null;
  name: string;
  date: LocalDate;
  daysToRace: number;
  predictedTimeS: number | null;
  /** The A-race, which the plan is built towards. */
  isPrimary: boolean;
}

export interface PastRace {
  id: string;
  name: string;
  date: LocalDate;
  actualTimeS: number | null;
  predictedTimeS: number | null;
}

/** A week of the plan as it looks from today. */
export interface PlanOutlookWeek {
  /** From 0. */
  index: number;
  weekStart: LocalDate;
  current: boolean;
  /** "race week", "taper", "recovery", … */
  phase: string;
  targetKm: number;
  longRunKm: number;
  runsPerWeek: number;
}

/** A race that anybody can enter. */
export interface RaceEvent {
  id: string;
  name: string;
  city: string;
  date: LocalDate;
  distancesM: number[];
}

export interface RaceEventCatalog {
  countries: string[];
  events: RaceEvent[];
}

export function normalizeRaces(answer: unknown): { races: PlanRace[]; pastRaces: PastRace[] } {
  const { list } = read(answer);
  return {
    races: list('races', (race) => {
      const { flag, number, text } = read(race);
      return {
        id: text('id', null),
        name: text('name'),
        date: text('date'),
        daysToRace: number('daysToRace'),
        predictedTimeS: number('predictedTimeS', null),
        isPrimary: flag('isPrimary'),
      };
    }),
    pastRaces: list('pastRaces', (race) => {
      const { number, text } = read(race);
      return {
        id: text('id'),
        name: text('name'),
        date: text('date'),
        actualTimeS: number('actualTimeS', null),
        predictedTimeS: number('predictedTimeS', null),
      };
    }),
  };
}

export const normalizeOutlook = (answer: unknown): PlanOutlookWeek[] =>
  read(answer).list('weeks', (week) => {
    const { flag, number, text } = read(week);
    return {
      index: number('index'),
      weekStart: text('weekStart'),
      current: flag('current'),
      phase: text('phase'),
      targetKm: number('targetKm'),
      longRunKm: number('longRunKm'),
      runsPerWeek: number('runsPerWeek'),
    };
  });

export function normalizeCatalog(answer: unknown): RaceEventCatalog {
  const { list, value } = read(answer);
  const countries = value('countries');
  return {
    countries: Array.isArray(countries) ? countries.filter((country) => typeof country === 'string') : [],
    events: list('events', (event) => {
      const { text, value: field } = read(event);
      const distances = field('distancesM');
      return {
        id: text('id'),
        name: text('name'),
        city: text('city'),
        date: text('date'),
        distancesM: Array.isArray(distances) ? distances.map(Number) : [],
      };
    }),
  };
}

/** Of an event's distances those that one can train for, from short to long. */
export const offeredDistances = ({ distancesM }: RaceEvent): number[] =>
  RACE_DISTANCES.map(({ m }) => m).filter((m) => distancesM.includes(m));
