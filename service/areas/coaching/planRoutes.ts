/*
 * Lets coaches write plans day by day and assign them, and lets clients read the plan they follow
 * and turn one of its days into a workout. A coach's requests on a plan start with ownPlan, which
 * refuses anybody else's, and a client's go through planOf, which finds the latest assignment.
 * Exercises live inside their day's row, so adding one rewrites that day's list. Answers are
 * shaped by planRecord and dayRecord.
 */
import type { Area } from '../../area';
import { now } from '../../clock';
import { exerciseFor } from '../exercises/records';
import { day as date, id, nullable, number, optional, record, text, title } from '../../input';
import { notify } from '../notifications/records';
import { Refusal } from '../../refusal';
import { addWorkout } from '../workouts/records';
import { seedPlans } from './demo/plans';
import { coachingPlans, dayRecord, daysOf, ownPlan, planAssignments, planDays, planOf, planRecord } from './plans';
import { clientFor } from './records';

const MAX_EXERCISES = 100;
/**
 * Whole numbers up to max, from 0 unless a minimum is given.
 */
const upTo = (max: number, min = 0) => number({ min, max, whole: true });
const words = optional(text({ max: 5000 }), '');
const readPlan = record({ title, description: words, duration_weeks: upTo(104, 1) });
const readAssignment = record({ client_id: upTo(1e15), start_date: optional(nullable(date, null), null) });
const readDay = record({ weekNumber: upTo(104, 1), dayNumber: upTo(100, 1), name: words, notes: words });
/**
 * An exercise alone is enough: it becomes 3 sets of 10 repetitions without weight, with 60 seconds
 * of rest, at the end of the day.
 */
const readExercise = record({
  exercise: id,
  order: optional(upTo(1e6), Infinity),
  sets: optional(upTo(100, 1), 3),
  reps: optional(upTo(100_000), 10),
  weightKg: optional(number({ min: 0, max: 100_000 }), 0),
  restSec: optional(upTo(3600), 60),
  notes: words,
});

type ById = { Params: { id: string } };
type ByDay = { Params: { id: string; dayId: string } };

/** The plans that coaches write for their clients. */
export const area: Area = {
  after: ['coaching', 'exercises'],
  demo: ({ data }) => seedPlans(data),

  routes(app, { data }) {
    const plans = data.table(coachingPlans);
    const days = data.table(planDays);

    app.get('/api/coaching/plans/', ({ viewer }) =>
      plans
        .filter((plan) => plan.coachId === viewer.id)
        .reverse()
        .map((plan) => planRecord(data, plan)),
    );

    app.post('/api/coaching/plans/', ({ body, viewer }, reply) => {
      const { duration_weeks: durationWeeks, ...plan } = readPlan(body);
      reply.code(201);
      return planRecord(data, plans.insert({ ...plan, durationWeeks, coachId: viewer.id }));
    });

    app.post<ById>('/api/coaching/plans/:id/assign/', ({ body, params, viewer }) => {
      const plan = ownPlan(data, viewer, params.id);
      const { client_id: clientId, start_date: startDate } = readAssignment(body);
      const client = clientFor(data, viewer, clientId);
      // Has to be asked before the insert below, after which planOf would give this very plan.
      // Assigning the same plan again, say with another start date, adds an assignment but sends
      // no second notification.
      const isNews = planOf(data, client.id)?.id !== plan.id;
      data.table(planAssignments).insert({ planId: plan.id, clientId: client.id, startDate });
      if (isNews) {
        notify(data, {
          personId: client.id,
          type: 'coach_plan',
          actorId: viewer.id,
          title: `${viewer.username} has a new plan for you`,
          body: plan.title,
          data: { route: '/(tabs)/profile/my_plan' },
        });
      }
      return { clientId: client.id, planId: Number(plan.id), startDate };
    });

    app.get<ById>('/api/coaching/plans/:id/days/', ({ params, viewer }) =>
      daysOf(data, ownPlan(data, viewer, params.id).id).map((day) => dayRecord(data, day)),
    );

    app.post<ById>('/api/coaching/plans/:id/days/', ({ body, params, viewer }, reply) => {
      const { id: planId } = ownPlan(data, viewer, params.id);
      const day = readDay(body);
      // Week and day together must be new within this plan; another plan can have its own week 1,
      // day 1.
      const isTaken = daysOf(data, planId).some(
        ({ dayNumber, weekNumber }) => weekNumber === day.weekNumber && dayNumber === day.dayNumber,
      );
      if (isTaken) throw new Refusal(400, 'Week and day must be unique in a plan.');
      reply.code(201);
      return dayRecord(data, days.insert({ ...day, planId, exercises: [] }));
    });

    app.post<ByDay>('/api/coaching/plans/:id/days/:dayId/exercises/', ({ body, params, viewer }, reply) => {
      const plan = ownPlan(data, viewer, params.id);
      const day = days.get(params.dayId);
      // Covers both a day that doesn't exist and one that belongs to another plan, so a day can't
      // be changed through the wrong plan's address.
      if (day?.planId !== plan.id) throw new Refusal(404, 'This day is no longer in the plan.');
      if (day.exercises.length >= MAX_EXERCISES) throw new Refusal(400, 'This day is full.');
      const { exercise, order, ...planned } = readExercise(body);
      // One more than the highest number in the day: 1, 2 and 5 lead to 6. The 0 makes the first
      // exercise 1, since Math.max of nothing is -Infinity.
      const number = Math.max(0, ...day.exercises.map((one) => Number(one.id))) + 1;
      // Looking the exercise up through exerciseFor, rather than storing the id as sent, happens
      // before the update, so a refusal there leaves the day as it was.
      const added = { ...planned, id: String(number), exerciseId: exerciseFor(data, viewer, exercise).id };
      // An order past the end, like the default Infinity, appends.
      const changed = days.update(day.id, { exercises: day.exercises.toSpliced(order, 0, added) });
      reply.code(201);
      // The answer is only the added exercise, in the shape it has within a day. Ids are numbers
      // there, so it is found by number and not by the stored string.
      return dayRecord(data, changed).exercises.find((one) => one.id === number);
    });

    app.get('/api/coaching/my-plan/', ({ viewer }) => {
      const plan = planOf(data, viewer.id);
      // Having no plan is an ordinary answer, with null in place of the plan.
      return { planDetail: plan ? planRecord(data, plan) : null };
    });

    app.post<ById>('/api/coaching/plan-days/:id/log/', ({ params, viewer }, reply) => {
      const day = days.get(params.id);
      // Only days of the plan that the viewer follows now can be logged. Once a newer plan is
      // assigned, those of the earlier one get this 404.
      if (!day || day.planId !== planOf(data, viewer.id)?.id) throw new Refusal(404, 'This day is not in your plan.');
      // A day without a name gives its workout a title such as "Week 2, Day 3".
      const name = day.name || `Week ${day.weekNumber}, Day ${day.dayNumber}`;
      // The id is a number within the day and means nothing in a workout, so it is left out. The
      // workout gets copies of the planned values.
      const items = day.exercises.map(({ id: _, ...exercise }) => exercise);
      const workout = addWorkout(data, { title: name, ownerId: viewer.id, createdAt: now() }, items);
      reply.code(201);
      return { workoutId: Number(workout.id) };
    });
  },
};
