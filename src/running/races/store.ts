import { createAccountStore } from '@/core/accountStore';
import { CACHE_TTL } from '@/core/cache/jsonCache';
import { client } from '@/core/api/client';
import { createOnce } from '@/core/api/createOnce';
import { isGone } from '@/core/api/deleteAt';
import { findMade } from '@/core/api/findMade';
import { persist } from '@/core/api/persist';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { localToday } from '@/core/localDate';
import { logFailure } from '@/core/logFailure';
import { reuseEqual } from '@/core/reuseEqual';

import { useRunningStore } from '../store';
import {
  normalizeCatalog,
  normalizeOutlook,
  normalizeRaces,
  type PastRace,
  type PlanOutlookWeek,
  type PlanRace,
  type RaceEvent,
} from './records';

interface RacesState {
  /** Null until the server has answered, if only as the device keeps it. */
  races: PlanRace[] | null;
  pastRaces: PastRace[];
  outlook: PlanOutlookWeek[] | null;
  countries: string[];
  /** The coming races of each country that somebody has looked at. */
  eventsIn: Readonly<Record<string, RaceEvent[]>>;
}

interface RacesActions {
  /** Races and outlook follow from the plan: call it whenever that has changed. Never rejects. */
  loadAhead(): Promise<void>;
  /** Countries, and with one of them its races. Rejects when the device keeps no answer either. */
  loadEvents(country?: string): Promise<void>;
  addRace(eventId: string, distanceM: number | null): Promise<void>;
  /** Builds the plan anew, towards that race. */
  makePrimary(raceId: string): Promise<void>;
  removeRace(raceId: string): Promise<void>;
}

const PLAN = '/api/running/plan/';
const RACES = `${PLAN}races/`;

const nothing: RacesState = { races: null, pastRaces: [], outlook: null, countries: [], eventsIn: {} };

/** The viewer's race calendar, the weeks ahead, and the races that anybody can enter. */
export const useRacesStore = createAccountStore<RacesState, RacesActions>(nothing, ({ get, set, isCurrent }) => {
  const copy = createEditedCopy<RacesState>(nothing, set);
  const once = createOnce();

  const load = async (
    subject: string,
    path: string,
    params: Record<string, string> | undefined,
    accept: (saved: RacesState, answer: unknown) => RacesState,
  ) => {
    await copy.load({ path, params, subject, ttlMs: CACHE_TTL.long }, accept);
  };
  const loadRaces = () =>
    load('races', RACES, { date: localToday() }, (saved, answer) => {
      const { races, pastRaces } = normalizeRaces(answer);
      return {
        ...saved,
        races: reuseEqual(saved.races ?? undefined, races),
        pastRaces: reuseEqual(saved.pastRaces, pastRaces),
      };
    });
  const loadOutlook = () =>
    load('races', `${PLAN}outlook/`, { date: localToday() }, (saved, answer) => ({
      ...saved,
      outlook: reuseEqual(saved.outlook ?? undefined, normalizeOutlook(answer)),
    }));
  const loadAhead = async () => {
    const logged = (error: unknown) => logFailure('[running] the weeks ahead could not be loaded', error);
    await Promise.all([loadRaces().catch(logged), loadOutlook().catch(logged)]);
  };
  const edit = async (save: () => Promise<unknown>, change = (shown: RacesState) => shown) => {
    try {
      await copy.edit({ subject: 'races', change, save, accept: change });
    } finally {
      // Also after a failure: another phone may have changed them, or only an answer was lost.
      if (isCurrent()) void loadAhead();
    }
  };

  return {
    loadAhead,

    loadEvents: (country) =>
      load('events', `${PLAN}events/`, country ? { country } : undefined, (saved, answer) => {
        const { countries, events } = normalizeCatalog(answer);
        return {
          ...saved,
          countries: countries.length > 0 ? reuseEqual(saved.countries, countries) : saved.countries,
          eventsIn: country ? { ...saved.eventsIn, [country]: events } : saved.eventsIn,
        };
      }),

    async addRace(eventId, distanceM) {
      const body = { event_id: eventId, distance_m: distanceM, client_date: localToday() };
      const event = Object.values(get().eventsIn)
        .flat()
        .find(({ id }) => id === eventId);
      const find = (since: number, before: readonly string[]) =>
        findMade(since, {
          path: RACES,
          params: { date: localToday() },
          listIn: 'races',
          before,
          isIt: ({ text }) => text('name') === event?.name && text('date') === event.date,
        });
      const idsNow = () => (get().races ?? []).flatMap(({ id }) => id ?? []);
      await edit(() => once(body, (options) => client.post<unknown>(RACES, body, options), find, idsNow));
    },

    async makePrimary(raceId) {
      await edit(async () => {
        await persist(() => client.post(`${RACES}primary/`, { id: raceId, client_date: localToday() }));
        // The plan is another one now. Who can't have it yet gets it with the next load.
        if (isCurrent())
          await useRunningStore
            .getState()
            .fetchPlan()
            .catch(() => {});
      });
    },

    async removeRace(raceId) {
      const remove = () => client.post(`${RACES}remove/`, { id: raceId, client_date: localToday() });
      await edit(
        () =>
          persist(remove).catch((error: unknown) => {
            if (!isGone(error)) throw error;
          }),
        (shown) => ({ ...shown, races: shown.races?.filter(({ id }) => id !== raceId) ?? null }),
      );
    },
  };
});
