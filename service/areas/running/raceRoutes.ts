/*
 * Keeps a person's race calendar and ties it to the goal that the plan trains for. The goal holds
 * no race id: the two belong together through their day and distance, so making a race the primary
 * one copies both into the goal. A goal's race that has no row of its own is added to the calendar
 * while it is being read, unless the goal's `offCalendar` says that it was taken off. New rows
 * come from the catalogue of events.
 */
import type { Area } from '../../area';
import type { Data } from '../../data';
import { id, inCamelCase, nullable, number, optional, record, text } from '../../input';
import type { Person } from '../people/records';
import { Refusal } from '../../refusal';
import { dayAsked, dayIn } from './clientDate';
import { daysBetween } from '../../clock';
import { changedGoal, goalOf, goalRace, labelOf, planOf, RACE_DISTANCES, saveGoal } from './goals';
import { comingEvents, COUNTRIES } from './plan/raceEvents';
import { goals, races, type GoalRow, type RaceRow } from './records';

/**
 * A distance that is left out and one that is null both arrive as null, and the route then tries
 * to choose it.
 */
const readEvent = record({
  eventId: id,
  distanceM: optional(nullable(number({ min: 1, max: 1_000_000 }), null), null),
});
const readId = record({ id });
const readQuery = record({ country: optional(text(), undefined) });

/**
 * Both day and distance have to match, so the mark loses its effect as soon as the goal moves to
 * another race. Without a mark this is false, as undefined never equals a string or null.
 */
const isOffCalendar = ({ offCalendar, raceDate, raceDistanceM }: Readonly<GoalRow>) =>
  offCalendar?.date === raceDate && offCalendar?.distanceM === raceDistanceM;

/** Somebody's coming and past races, those of the plan's goal included. */
function raceCalendar(data: Data, viewer: Person, today: string) {
  const goal = goalOf(data, viewer.id);
  // The id may be null because the goal's own race, added below, has no row.
  const own: (Omit<RaceRow, 'id'> & { id: string | null })[] = data
    .table(races)
    .filter((race) => race.personId === viewer.id);
  // A disabled goal, or one without a race, adds no race and makes none primary.
  const trainsFor = goal?.enabled && goal.goalType === 'race' ? goal : undefined;
  const primary = trainsFor && goalRace(data, trainsFor);
  if (trainsFor && !primary && !isOffCalendar(trainsFor)) {
    const { raceDate: date, raceDistanceM: distanceM } = trainsFor;
    // A race goal needs a day and a distance to pass setup, which is what the two assertions rest
    // on.
    own.push({ id: null, personId: viewer.id, name: labelOf(data, trainsFor), date: date!, distanceM: distanceM! });
  }
  own.sort((a, b) => a.date.localeCompare(b.date));

  // Predictions need a plan even for somebody without a goal, so a default one is made up for this
  // answer and not saved.
  const plan = planOf(data, viewer, goal ?? changedGoal(undefined, {}, today), today);
  // A race of today still counts as coming. The list is sorted from oldest to newest, so the
  // nearest coming race is first, and the past ones are reversed to begin with the latest.
  return {
    races: own
      .filter(({ date }) => date >= today)
      .map(({ date, distanceM, id: raceId, name }) => ({
        id: raceId,
        name,
        date,
        daysToRace: daysBetween(today, date),
        predictedTimeS: plan.predict(distanceM, date),
        isPrimary: raceId === null || raceId === primary?.id,
      })),
    pastRaces: own
      .filter(({ date }) => date < today)
      .reverse()
      .map(({ date, distanceM, id: raceId, name }) => {
        const run = plan.raceRun({ date, distanceM });
        return {
          id: raceId ?? 'goal',
          name,
          date,
          actualTimeS: run ? Math.round(run.durationS) : null,
          predictedTimeS: plan.predictBefore(distanceM, date),
        };
      }),
  };
}

/** The races that somebody runs, and the catalogue to choose them from. Only the goal's own changes the plan. */
export const area: Area = {
  routes(app, { data }) {
    const table = data.table(races);
    const ownRace = (viewer: Person, body: unknown) => {
      // An unknown id and somebody else's race get the same answer, which doesn't reveal that the
      // other race exists.
      const race = table.get(readId(body).id);
      if (race?.personId !== viewer.id) throw new Refusal(404, 'This race is not in your calendar.');
      return race;
    };

    app.get('/api/running/plan/events/', ({ query }) => {
      const { country } = readQuery(query);
      const events = comingEvents(dayAsked(query)).filter((event) => !country || event.country === country);
      return { countries: COUNTRIES, events };
    });

    app.get('/api/running/plan/races/', ({ query, viewer }) => raceCalendar(data, viewer, dayAsked(query)));

    app.post('/api/running/plan/races/', ({ body, viewer }, reply) => {
      const { distanceM: given, eventId } = readEvent(inCamelCase(body));
      // The client sends only an id and perhaps a distance. Name and day are taken from the
      // catalogue.
      const event = comingEvents(dayIn(body)).find((one) => one.id === eventId);
      if (!event) throw new Refusal(404, 'This race is no longer in the calendar.');
      const distances = event.distancesM.filter((distance) => RACE_DISTANCES.includes(distance));
      // An event with one usable distance needs no choice. With two or more, or none, the result
      // is null and the request is refused.
      const distanceM = given ?? (distances.length === 1 ? distances[0]! : null);
      if (distanceM === null) throw new Refusal(400, 'Choose which distance you are running.');
      if (!distances.includes(distanceM)) throw new Refusal(400, 'This race does not have that distance.');

      const race = { personId: viewer.id, name: event.name, date: event.date, distanceM };
      const isSame = (one: Readonly<RaceRow>) =>
        one.personId === viewer.id && one.name === race.name && one.date === race.date && one.distanceM === distanceM;
      reply.code(201);
      // Adding the same race twice returns the row that is there already, also with 201.
      return table.find(isSame) ?? table.insert(race);
    });

    app.post('/api/running/plan/races/primary/', ({ body, viewer }, reply) => {
      const today = dayIn(body);
      const { date, distanceM } = ownRace(viewer, body);
      if (date <= today) throw new Refusal(400, 'This race is over. Choose one that lies ahead.');
      const known = goalOf(data, viewer.id);
      // A target is a time over one distance.
      const targetTimeS = known?.raceDistanceM === distanceM ? known.targetTimeS : null;
      const answers = { goalType: 'race', raceDate: date, raceDistanceM: distanceM, targetTimeS } as const;
      saveGoal(data, viewer.id, changedGoal(known, answers, today));
      reply.code(204).send();
    });

    app.post('/api/running/plan/races/remove/', ({ body, viewer }, reply) => {
      const { date, distanceM, id: raceId } = ownRace(viewer, body);
      // The goal's race has to be looked up before the row is removed, because goalRace could no
      // longer find it afterwards.
      const goal = goalOf(data, viewer.id);
      // The plan goes on towards it, as it does for a race that never was in the calendar.
      if (goal && goalRace(data, goal)?.id === raceId) {
        // Without this mark raceCalendar would find a race goal without a row and put the removed
        // race straight back into the list.
        data.table(goals).update(goal.id, { offCalendar: { date, distanceM } });
      }
      table.remove(raceId);
      reply.code(204).send();
    });
  },
};
