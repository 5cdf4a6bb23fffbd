/*
 * Checks when the sheet calls a day capped, and which rows and notes go with that.
 */
import { render, screen } from '@testing-library/react';

import { XPTodaySheet } from './XPTodaySheet';

const entry = (xp: number, flagged = false) => ({ source: 'swim', xp, flagged });

// The cap is 120: 20 + 100 just reaches it and isn't capped, 20 + 101 is. The last case shows that
// flagged XP counts towards it.
test.each([
  ['Total today', 0, []],
  ['Total today', 20, [entry(100)]],
  ['Day capped at 120', 20, [entry(101)]],
  ['Day capped at 120', 20, [entry(90), entry(11, true)]],
])('%s: a bonus of %i and %j', (label, consistencyBonus, entries) => {
  // 77 matches none of the sums, so the total must come from `xp` itself.
  render(<XPTodaySheet today={{ xp: 77, cap: 120, consistencyBonus, entries }} onClose={() => {}} />);
  expect(screen.getByText(label)).toBeTruthy();
  expect(screen.getByText('77 XP')).toBeTruthy();
  expect(screen.queryAllByText(/^swim/)).toHaveLength(entries.length);
  expect(screen.queryAllByText(/Nothing yet today/)).toHaveLength(entries.length === 0 ? 1 : 0);
  expect(screen.queryAllByText(/tomorrow counts fresh/)).toHaveLength(label === 'Total today' ? 0 : 1);
});
