/*
 * Checks at which step the wizard opens when a draft was kept from before. Step 3 may only be
 * resumed if the first step still holds as answered, be it from the draft or from the plan that
 * loads.
 */
import { act, render, screen } from '@testing-library/react';

import { addDaysIso, localToday } from '@/core/localDate';
import { json, settle } from '@/testing/answers';
import { server } from '@/native/http/fake';
import { startOver } from '@/testing/startOver';
import { useKeptForms } from '@/shell/form/keptForms';

import { SetupWizard } from './SetupWizard';

jest.mock('expo-router', () => ({
  router: {},
  useLocalSearchParams: () => ({}),
  useRouter: () => ({}),
}));
// Leaves at once, without the real guard.
jest.mock('@/shell/useLeaveGuard', () => ({ useLeaveGuard: () => (leave: () => void) => leave() }));

// Both drafts stop at step 3. A race of yesterday no longer answers the first step, so that one
// opens with its title "Your goal"; a race in 30 days resumes at "Your week".
test.each([
  ['that is over by now asks for another day', -1, 'Your goal'],
  ['that lies ahead goes on where it was left', 30, 'Your week'],
])('a plan begun for a race %s', async (_, days, title) => {
  startOver();
  server.answer = () => json({});
  const begun = { goalType: 'race', raceDistanceM: 10000, raceDate: addDaysIso(localToday(), days), step: 3 };
  // Has to be kept before the render, under the key that the wizard uses.
  useKeptForms.getState().keep('planWizard', '', begun);
  render(<SetupWizard />);
  await act(() => settle());
  screen.getByRole('heading', { name: title });
});

test('a plan that was being changed goes on where it was left, though nothing has loaded it yet', async () => {
  startOver();
  const goal = { enabled: true, goalType: 'race', raceDistanceM: 10000, raceDate: addDaysIso(localToday(), 30) };
  server.answer = ({ url }) => json(url.includes('/running/plan/?') ? { goal } : {});
  // Holds no answers of its own, so the distance and day have to come from the goal that the
  // server sends.
  useKeptForms.getState().keep('planWizard', '', { step: 3 });
  render(<SetupWizard />);
  await act(() => settle());
  screen.getByRole('heading', { name: 'Your week' });
});
