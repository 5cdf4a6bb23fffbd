/*
 * Takes in nights from a watch and serves readiness and its history for the person who asks. Input
 * is read and checked first, then stored or scored by the neighbouring modules; nothing is cached
 * here, so scores are worked out again on each request.
 */
import type { Area } from '../../area';
import { addDays } from '../../clock';
import { inCamelCase, listOf, nullable, number, optional, record } from '../../input';
import { dayAsked, pastDay } from '../running/clientDate';
import { bodyOf } from './body';
import { latestReadiness, scoresUntil } from './readiness';
import { keepNights } from './records';

/**
 * A value left out and an explicit null both end up as null, which storing treats as not measured.
 */
const measured = (min: number, max: number) => optional(nullable(number({ min, max }), null), null);
const readNight = record({
  date: pastDay,
  hrvRmssdMs: measured(1, 500),
  restingHr: measured(1, 300),
  sleepMinutes: measured(0, 24 * 60),
});
const readBatch = record({ days: listOf((value) => readNight(inCamelCase(value)), { max: 200 }) });
const readPeriod = record({ days: optional(number({ min: 1, max: 365, whole: true }), 30) });

export const area: Area = {
  routes(app, { data }) {
    app.post('/api/wellness/import/', ({ body, viewer }) => {
      const { days } = readBatch(body);
      keepNights(data, viewer.id, days);
      // Counts the days sent, including those without any measurement, which are not stored.
      return { imported: days.length };
    });

    app.get('/api/wellness/readiness/', ({ query, viewer }) => {
      const today = dayAsked(query);
      return latestReadiness(bodyOf(data, viewer.id, today), today);
    });

    app.get('/api/wellness/history/', ({ query, viewer }) => {
      const today = dayAsked(query);
      const { days } = readPeriod(query);
      // The period is added to the month of look back, so that even its first day can be compared
      // with the nights before it.
      const body = bodyOf(data, viewer.id, today, days);
      return {
        scores: scoresUntil(body, today, days),
        days: body.nights
          .filter(({ date }) => date > addDays(today, -days))
          .map(({ date, hrvRmssdMs, restingHr, sleepMinutes }) => ({ date, hrvRmssdMs, restingHr, sleepMinutes })),
      };
    });
  },
};
