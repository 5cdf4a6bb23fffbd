/*
 * Checks the rules of the leagues that need neither a screen nor a server: the countdown's text,
 * where the lines between zones fall, and how a result is worded. The cases sit mostly at the
 * edges, where a unit, a zone or a row drops out.
 */
import { celebrationOf } from './ceremony';
import { fmtCountdown } from './countdown';
import type { LeagueCeremony, LeagueZone } from './records';
import { zoneBoundaries } from './zones';

// 90061 seconds are one day, one hour and 61 seconds; the minute is left out because two units
// suffice. Less than a minute is rounded down to 0m.
test.each([
  [90_061, '1d 1h'],
  [3_660, '1h 1m'],
  [59, '0m'],
])('%i seconds are left: %s', (seconds, text) => expect(fmtCountdown(seconds)).toBe(text));

const up: LeagueZone = 'promotion';
const down: LeagueZone = 'demotion';
// A mark pairs the index of a row with a zone. Promotion is marked at the first row after it,
// demotion at its own first row. Where both fall on the same row, demotion is the one that stays.
test.each<[string, LeagueZone[], [number, LeagueZone][]]>([
  [
    'each where its zone ends or begins',
    [up, up, 'safe', down, down],
    [
      [2, up],
      [3, down],
    ],
  ],
  ['one where the zones meet', [up, down], [[1, down]]],
  ['none in a single zone', [up, up], []],
  ['none above the first place', [down, down], []],
])('lines on the board: %s', (_, zones, marks) => {
  expect([...zoneBoundaries(zones.map((zone) => ({ zone })))]).toEqual(marks);
});

const result: LeagueCeremony = {
  outcome: 'promoted',
  rank: 3,
  tier: 'ridge',
  newTier: 'summit',
  xp: 540,
  km: 21.04,
  activeDays: 5,
};
const labels = (about: Partial<LeagueCeremony>) =>
  celebrationOf({ ...result, ...about }).rows!.map(({ label }) => label);

test("last week's result is told by what came of it", () => {
  expect(celebrationOf(result)).toMatchObject({
    title: 'Promoted to Summit!',
    subtitle: 'You finished #3 in Ridge last week',
    rows: [{ value: 540 }, { value: '21.0 km' }, { value: '5/7' }],
  });
  expect(celebrationOf({ ...result, outcome: 'demoted', newTier: 'dawn' }).title).toBe('Back to Dawn');
  // Without kilometres the distance row is missing, and a demotion shows the rank instead of the
  // XP.
  expect(labels({ outcome: 'demoted', km: 0 })).toEqual(['LAST WEEK', 'ACTIVE DAYS']);
  // Neither value is known to the app: the outcome counts as staying, and the tier's name is still
  // shown, with a capital letter.
  const unknown = { outcome: 'held', tier: 'aurora' as LeagueCeremony['tier'] };
  expect(celebrationOf({ ...result, ...unknown }).title).toBe('Staying in Aurora');
});
