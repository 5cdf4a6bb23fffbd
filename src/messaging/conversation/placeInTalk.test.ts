/*
 * Checks how a message is placed from its two neighbours alone, and how its day is named and
 * compared.
 */
import { placeInTalk } from './placeInTalk';
import { dayLabel, sameDay } from './times';

const ana = { id: 1, username: 'ana', avatarUrl: null };
const mia = { id: 2, username: 'mia', avatarUrl: null };
/**
 * The text names no zone and is read as local time, so 23:59 and 00:01 lie on either side of
 * midnight wherever the tests run.
 */
const said = (sender: typeof ana, at: string) => ({ sender, createdAt: new Date(`2027-03-${at}`).toISOString() });

const noon = said(ana, '05T12:00');
// Ten minutes exactly, 12:00 to 12:10, still go on with the run; at 12:11 the gap is over the
// limit. Around midnight two minutes are enough, as a new day is looked for before a pause.
test.each([
  ['first of all', undefined, noon, undefined, { divider: 'day', isGrouped: false, isLastOfRun: true }],
  ['just after', noon, said(ana, '05T12:10'), undefined, { divider: null, isGrouped: true, isLastOfRun: true }],
  ['after a pause', noon, said(ana, '05T12:11'), undefined, { divider: 'time', isGrouped: false, isLastOfRun: true }],
  ['answering', noon, said(mia, '05T12:01'), undefined, { divider: null, isGrouped: false, isLastOfRun: true }],
  ['answered', undefined, noon, said(mia, '05T12:01'), { divider: 'day', isGrouped: false, isLastOfRun: true }],
  ['gone on', undefined, noon, said(ana, '05T12:01'), { divider: 'day', isGrouped: false, isLastOfRun: false }],
  ['before a pause', undefined, noon, said(ana, '05T12:11'), { divider: 'day', isGrouped: false, isLastOfRun: true }],
  [
    'over midnight',
    said(ana, '05T23:59'),
    said(ana, '06T00:01'),
    said(ana, '07T00:01'),
    { divider: 'day', isGrouped: false, isLastOfRun: true },
  ],
])('%s', (_, previous, message, next, place) => {
  expect(placeInTalk(message, previous, next)).toEqual(place);
});

// The year appears only when it is not the current one, and a time that cannot be read gives an
// empty label.
test.each([
  ['2027-03-05T00:00', 'Today'],
  ['2027-03-04T23:59', 'Yesterday'],
  ['2027-01-30T12:00', 'Jan 30'],
  ['2026-12-31T12:00', 'Dec 31, 2026'],
  ['', ''],
  ['soon', ''],
])('the day of %s is "%s"', (time, label) => {
  expect(dayLabel(time, '2027-03-05')).toBe(label);
});

test('times that cannot be read are not of one day', () => {
  expect(sameDay('soon', 'soon')).toBe(false);
  expect(sameDay(null, null)).toBe(false);
});
