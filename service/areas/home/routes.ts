/*
 * Serves the Home summary for the day asked, and spends freezes on missed days. A repair first
 * looks for a freeze already on that day, then checks that the day is offered, then that a freeze
 * remains, and only then inserts. Nothing is awaited in between, so repeats that arrive together
 * run one after the other.
 */
import type { Area } from '../../area';
import { addDays, dayOf, now } from '../../clock';
import { day, oneOf, record } from '../../input';
import { Refusal } from '../../refusal';
import { dayAsked } from '../running/clientDate';
import { activityStreak, freezes, freezesOf } from './activity';
import { homeSummary } from './summary';

const readRepair = record({ kind: oneOf('activity'), date: day });

export const area: Area = {
  routes(app, { data }) {
    app.get('/api/home/summary/', ({ query, viewer }) => homeSummary(data, viewer, dayAsked(query)));

    app.post('/api/streak/freeze/', ({ body, viewer }) => {
      const { date } = readRepair(body);
      const today = dayOf(now());
      // A function rather than a value, since the answer after the insert has to include the new
      // freeze.
      const streak = () => activityStreak(data, viewer.id, today);
      // A second tap, or a request whose answer was lost, spends nothing more.
      if (freezesOf(data, viewer.id).some((freeze) => freeze.date === date)) return streak();

      // Where the person is, it may be another day.
      const offered = [0, -1, 1].map((days) => activityStreak(data, viewer.id, addDays(today, days)).repairDate);
      if (!offered.includes(date)) throw new Refusal(409, "This day can't be repaired any more.");
      if (streak().freezesRemaining === 0) throw new Refusal(409, 'You have no streak freezes left this month.');
      data.table(freezes).insert({ personId: viewer.id, date, spentOn: today });
      return streak();
    });
  },
};
