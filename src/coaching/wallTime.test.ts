/*
 * Checks that an appointment's time comes out as the wall clock's, whether it arrives without a
 * zone, in UTC or with an offset.
 */
import { sessionFrom } from './sessionRecords';

// Wherever the tests run, the clock there says this.
const noon = new Date(2027, 4, 4, 12);
/**
 * getTimezoneOffset counts minutes behind UTC, hence the minus: two hours ahead gives -120, then
 * 120, then "+02:00".
 */
const ahead = -noon.getTimezoneOffset();
const zone = `${ahead < 0 ? '-' : '+'}${new Date(Math.abs(ahead) * 60_000).toISOString().slice(11, 16)}`;

test.each(['2027-05-04T12:00:00', noon.toISOString(), `2027-05-04T12:00:00${zone}`, `2027-05-04T12:00${zone}`])(
  'an appointment at %s is at noon',
  (scheduledAt) => {
    expect(sessionFrom({ scheduledAt }).scheduledAt).toBe('2027-05-04T12:00:00');
  },
);

test('a session without a time has none', () => {
  expect(sessionFrom({}).scheduledAt).toBe('');
});
