/*
 * Checks the card's wording for kudos, hills and records, mostly at the points where one phrase
 * gives way to another.
 */
import { facepileText, isHilly, prText } from './texts';

const people = (...names: string[]) => names.map((name) => ({ username: name, firstName: '', avatarUrl: null }));

// A count without names gives null, and a second person without a known name becomes "1 other".
it.each([
  [0, people('ana'), null],
  [3, [], null],
  [1, people('ana'), 'ana'],
  [2, people('ana', 'ben'), 'ana and ben'],
  [2, people('ana'), 'ana and 1 other'],
  [5, people('ana', 'ben'), 'ana and 4 others'],
])('tells of %i kudos who gave them', (likeCount, likers, text) => {
  expect(facepileText({ likeCount, likers })).toBe(text);
});

it('calls a run hilly above 19 metres a kilometre', () => {
  // 190 m over 10 km is exactly 19 and not yet hilly; 191 m is 19.1.
  const climbs = [190, 191].map((elevationGainM) => isHilly({ distanceKm: 10, elevationGainM }));
  expect(climbs).toEqual([false, true]);
  expect(isHilly({ distanceKm: 0, elevationGainM: 5 })).toBe(false);
});

it("knows a run's records from the post, or else from the viewer's own", () => {
  const summary = { personalRecords: [{ kind: 'longest_run', runId: '7', value: 1, date: '' }] } as never;
  // The post's own kinds win over the summary, and a kind without a label shows as it is.
  expect(prText({ prKinds: ['fastest_5k', 'fastest_mile'], runId: '7' }, summary)).toBe('Fastest 5K · fastest_mile');
  expect(prText({ prKinds: [], runId: '7' }, summary)).toBe('Longest run');
  expect(prText({ prKinds: [], runId: '8' }, summary)).toBe('');
});
