/*
 * Renders the bar with the default tabs and follows one badge through it: absent, joined while the
 * bar is mounted, and gone after signing out.
 */
import { act, render, screen } from '@testing-library/react';

import { DEFAULT_TABS, defaultLayout } from '@/core/navPrefs/layout';

import { tabBadges } from '../registry';
import { barEntries } from './barEntries';
import { TabBar } from './TabBar';

const entries = barEntries({ tabs: DEFAULT_TABS, layout: defaultLayout(DEFAULT_TABS), nutritionTracking: true });
const bar = (isLoggedIn: boolean) => (
  <TabBar
    {...entries}
    currentSection="running"
    isLoggedIn={isLoggedIn}
    bottomInset={0}
    onOpen={() => {}}
    onCreate={() => {}}
    onLogIn={() => {}}
  />
);

test('a badge that joins later shows its count, and goes with the session', () => {
  const { rerender } = render(bar(true));
  screen.getByRole('tab', { name: 'Messages' });
  expect(screen.getByRole('tab', { selected: true }).getAttribute('aria-label')).toBe('Running');

  // The label tells the full 120, while the badge itself stops at 99+.
  act(() => tabBadges.add({ tab: 'messages', useCount: () => 120, refresh: async () => {} }));
  screen.getByRole('tab', { name: 'Messages, 120 unread' });
  screen.getByText('99+');

  // The badge is still registered here. The bar doesn't look for badges while nobody is signed in,
  // so the label loses its count as well.
  rerender(bar(false));
  screen.getByRole('tab', { name: 'Messages' });
  screen.getByRole('button', { name: 'Log In' });
  expect(screen.queryByText('99+')).toBeNull();
});
