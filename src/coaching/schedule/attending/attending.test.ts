/*
 * Checks how a day's distance is worded and in what order a client's sessions are listed. Sessions
 * are built with `sessionFrom`, turned into rows, and flattened to one short string per row, so
 * that a whole list is compared at once.
 */
import { sessionFrom } from '../../sessionRecords';
import { countdown, daysUntil } from './countdown';
import { sessionRows, withEarlier } from './sessionRows';

afterEach(() => jest.useRealTimers());

test.each([
  ['2027-01-07T08:00:00', '3 days ago'],
  ['2027-01-09T23:59:00', 'Yesterday'],
  ['2027-01-10T00:05:00', 'Today'],
  ['2027-01-11T00:30:00', 'Tomorrow'],
  ['2027-04-10T00:30:00', 'In 90 days'],
])('late in the evening of January 10, %s is “%s”', (at, label) => {
  // Ten minutes before midnight, hours mislead: 00:30 on the 11th is 40 minutes away and yet
  // “Tomorrow”, while 00:05 on the 10th is almost a day ago and still “Today”.
  jest.useFakeTimers({ now: new Date('2027-01-10T23:50:00') });
  expect(countdown(daysUntil(at))).toBe(label);
});

const session = (id: string, status: string, day: number) =>
  sessionFrom({ id, status, scheduledAt: `2027-01-0${day}T09:00:00` });
const outline = (...sessions: ReturnType<typeof session>[]) =>
  sessionRows(sessions).map((row) => {
    if (row.kind === 'heading') return row.title;
    return `${row.kind} ${row.key}${row.kind === 'session' && row.canJoin ? ' join' : ''}${row.isMain ? ' main' : ''}`;
  });

test('what is live comes first, then the next one, what follows it, and what is over from the newest on', () => {
  // Neither list is in order of time, so the expected order can only come from sorting.
  const over = [session('a', 'completed', 1), session('b', 'no_show', 3), session('c', 'postponed', 2)];
  const ahead = [session('f', 'upcoming', 7), session('d', 'upcoming', 5), session('e', 'upcoming', 6)];
  expect(outline(...over, ...ahead, session('g', 'live', 4))).toEqual([
    'LIVE NOW',
    'session g join main',
    'next d',
    'UPCOMING',
    'session e join',
    'session f join',
    'PAST',
    'session b',
    'session c',
    'session a',
  ]);
});

test('a single one has no heading', () => {
  expect(outline(session('d', 'upcoming', 5))).toEqual(['next d main']);
});

// `b` is already known as completed, so its live copy is dropped; `d` is unknown but still
// upcoming, so it is dropped too. Only `a` is added.
test('what was loaded of earlier ones says nothing of those that are known newer', () => {
  const known = [session('b', 'completed', 2), session('c', 'upcoming', 3)];
  const earlier = [session('a', 'completed', 1), session('b', 'live', 2), session('d', 'upcoming', 4)];
  expect(outline(...withEarlier(known, earlier))).toEqual(['next c main', 'PAST', 'session b', 'session a']);
});
