/*
 * Answers what a person's progress looks like in lifting, weight, running and food. Each request
 * first settles whose data is meant: the viewer's own, or that of the client named by client_id,
 * whom clientFor has to let through. Weight and food also need the client's consent, which
 * sharesBody takes from the active link. The figures themselves come from the nutrition, running
 * and coaching helpers; here they are picked and put into the shape of the answer.
 */
import type { Area } from '../../area';
import { addDays, dayOf, mondayOf, now, weekNumber } from '../../clock';
import type { Data } from '../../data';
import { id, number, optional, record } from '../../input';
import { reviewOf } from '../nutrition/coach';
import { goalOf } from '../nutrition/goals';
import { weighIns, weighInsOf, type WeighIn } from '../nutrition/records';
import { weightTrend } from '../nutrition/trend';
import type { Person } from '../people/records';
import { goalOf as runningGoalOf, planOf } from '../running/goals';
import { currentWeek } from '../running/plan/week';
import { runsOf } from '../running/records';
import { summarize } from '../running/summary';
import { once } from '../../table';
import { seedYear } from './demo/year';
import { exerciseLogs, exerciseSummaries, historyPoint } from './progress';
import { activeLink, clientFor } from './records';
import { suggestNext } from './suggestion';

const readPerson = record({ client_id: optional(number({ min: 1, max: 1e15, whole: true }), undefined) });
const readExercise = record({ exercise_id: id });

const DAYS_DRAWN = 56;

const lastOfWeeks = once((weights: readonly Readonly<WeighIn>[]) => {
  // The order matters for the next line, where the last weigh-in of a week wins.
  const inOrder = weights.toSorted((a, b) => a.date.localeCompare(b.date));
  // A later entry replaces the value of its week but keeps the week's place in the map. Weigh-ins
  // on Monday, Wednesday and Sunday leave Sunday's, and the weeks stay oldest first.
  return [...new Map(inOrder.map((one) => [weekNumber(one.date), one])).values()];
});

/** Day by day, and before that the last of each week: no screen is wide enough for more. Oldest first. */
function weightsDrawn(data: Data, personId: number): Readonly<WeighIn>[] {
  // Going back to a Monday keeps weeks whole. If this were a Wednesday, the last weigh-in of that
  // week could fall after it and be filtered out below, and Monday and Tuesday would be missing
  // from both parts.
  const since = mondayOf(addDays(dayOf(now()), -DAYS_DRAWN));
  const weeks = lastOfWeeks(data.table(weighIns).having('personId', personId));
  return [...weeks.filter(({ date }) => date < since), ...weighInsOf(data, personId, since)];
}

/** What has grown: somebody's own, or that of a client of theirs. */
export const area: Area = {
  after: ['coaching/sessionRoutes'],
  demo: ({ data }) => seedYear(data),

  routes(app, { data }) {
    // Without client_id, or with the viewer's own id, it is about the viewers themselves and needs
    // no link to a coach.
    const personIn = ({ query, viewer }: { query: unknown; viewer: Person }): Person => {
      const { client_id: wanted = viewer.id } = readPerson(query);
      return wanted === viewer.id ? viewer : clientFor(data, viewer, wanted);
    };
    /** Clients decide whether their coach sees what they eat and weigh. */
    const sharesBody = (viewer: Person, person: Person) =>
      person.id === viewer.id || activeLink(data, viewer.id, person.id)?.sharesNutrition === true;
    const logsIn = (request: { query: unknown; viewer: Person }) => {
      const person = personIn(request);
      // An exercise that the person has never done gives an empty list and no error, for the chart
      // as for the suggestion.
      return exerciseLogs(data, person.id).get(readExercise(request.query).exercise_id) ?? [];
    };

    app.get('/api/coaching/progress/exercises/', (request) => exerciseSummaries(data, personIn(request).id));
    app.get('/api/coaching/progress/history/', (request) => logsIn(request).map(historyPoint));
    app.get('/api/coaching/progress/suggest/', (request) => suggestNext(logsIn(request), dayOf(now())));

    app.get('/api/coaching/progress/weight/', (request) => {
      const person = personIn(request);
      // The same fields as below, only empty, so whoever reads the answer needs no second case.
      if (!sharesBody(request.viewer, person)) return { entries: [], trendWeightKg: null, weeklyChangeKg: null };
      const entries = weightsDrawn(data, person.id).map(({ date, weightKg }) => ({ date, weightKg }));
      // The trend is worked out from the person's weigh-ins and not from the thinned ones that are
      // drawn. When there is no trend, both values become null.
      const { trendWeightKg = null, weeklyChangeKg = null } =
        weightTrend(weighInsOf(data, person.id), dayOf(now())) ?? {};
      return { entries, trendWeightKg, weeklyChangeKg };
    });

    app.get('/api/coaching/progress/running/', (request) => {
      const person = personIn(request);
      const today = dayOf(now());
      const goal = runningGoalOf(data, person.id);
      const { paceTrend, records, streak, weeklyVolume } = summarize(runsOf(data, person.id), today, goal);
      // Without a running goal, or with one that is switched off, there is no week and the plan is
      // null. The summary is given all the same.
      const week = goal?.enabled ? currentWeek(planOf(data, person, goal, today)) : null;
      const plan = week && {
        weeksToRace: week.weeksToRace,
        targetKm: week.targetKm,
        completionPct: week.completionPct,
      };
      return { streak, records, weeklyVolume, paceTrend, plan };
    });

    app.get('/api/coaching/progress/nutrition/', (request) => {
      const person = personIn(request);
      // Checked before goal and review are read, so the answer holds nothing but the fact that it
      // isn't shared.
      if (!sharesBody(request.viewer, person)) return { shared: false };
      const { calories, coachingEnabled, goalType, rateKgPerWeek, targetWeightKg } = goalOf(data, person.id);
      return {
        shared: true,
        goal: { coachingEnabled, calories, goalType, rateKgPerWeek, targetWeightKg },
        review: reviewOf(data, person),
      };
    });
  },
};
