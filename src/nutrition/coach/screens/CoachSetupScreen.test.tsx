/*
 * Drives the setup screen through late, partial and failed answers, and checks that no choice gets
 * lost and that the screen closes only after full success. Closing is seen through `mockBack`,
 * error messages through the dialog store, and the saved body through `sentRequests`. Saving takes
 * two requests, told apart by whether the address ends in `/setup/`.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { useEffect } from 'react';

import { sentRequests, server } from '@/native/http/fake';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { answerLater, json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { CoachSetupScreen } from './CoachSetupScreen';

const mockBack = jest.fn();
const mockUseEffect = useEffect;
jest.mock('expo-router', () => ({
  router: { back: () => mockBack(), canGoBack: () => true },
  // The screen goes back only while it is focused, so this must be true for `mockBack` to be
  // called at all.
  useNavigation: () => ({ isFocused: () => true }),
  useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]),
}));

const goal = {
  coachingEnabled: true,
  goalType: 'lose',
  rateKgPerWeek: -0.5,
  targetWeightKg: 72,
  dietStyle: 'keto',
  weekdayPlan: {},
};
const dialog = () => useDialogStore.getState().config;
/**
 * `act` waits for the answers that the click sets off, so the expectations after it see the final
 * state.
 */
const press = (name: string | RegExp, role = 'button') =>
  act(async () => {
    fireEvent.click(screen.getByRole(role, { name }));
    await settle();
  });
const isChosen = (name: RegExp) => screen.getByRole('radio', { name }).getAttribute('aria-checked') === 'true';
const open = async () => {
  render(<CoachSetupScreen />);
  await act(() => settle());
};

beforeEach(() => {
  startOver();
  mockBack.mockReset();
  useDialogStore.getState().close();
  server.answer = () => json({ goal });
});

test('what the coach was told fills only what is untouched, if it arrives late', async () => {
  // Holds the request back, so that the radio is pressed while the coach's goal is still unknown.
  const waiting = answerLater();
  await open();
  await press(/^Gain weight/, 'radio');
  await act(async () => {
    waiting[0]!.answer({ goal });
    await settle();
  });
  // Pressing the goal also set the pace to the middle one, so both count as touched and outlast
  // the answer's loss of 0.5 kg. Diet style and target weight were untouched and come from the
  // answer.
  expect([/^Gain weight/, /^Moderate · 0.25/, /^Keto/].map(isChosen)).toEqual([true, true, true]);
  expect(screen.getByLabelText<HTMLInputElement>('Target weight').value).toBe('72');
});

test('choices stay when only half of them could be saved', async () => {
  await open();
  expect(screen.getByRole('button', { name: 'No changes yet' }).getAttribute('aria-disabled')).toBe('true');
  await press('Monday, normal');
  // The first request succeeds and the second fails, so the goal is stored but Monday's light day
  // is not.
  server.answer = ({ url }) => (url.endsWith('/setup/') ? json({ goal }) : json({ detail: 'Not now.' }, 500));
  await press('Update program');
  expect(dialog()).toMatchObject({ title: 'Error', message: 'Not now.' });
  expect(mockBack).not.toHaveBeenCalled();

  const weekdayPlan = { 0: { mode: 'light' } };
  server.answer = ({ url }) => json(url.endsWith('/setup/') ? { goal } : { ...goal, weekdayPlan });
  // Monday isn't tapped again: the button still offers an update because the unsaved choice has
  // stayed in the form.
  await press('Update program');
  expect(JSON.parse(sentRequests.at(-1)!.body as string)).toMatchObject({ weekday_plan: weekdayPlan });
  expect(mockBack).toHaveBeenCalledTimes(1);
});

test('a coach that could not be turned off keeps the screen, and says so', async () => {
  await open();
  const turnOff = async () => {
    await press('Turn off coaching');
    await act(async () => {
      // The first button cancels; the second one turns coaching off.
      dialog()!.buttons[1]!.onPress!();
      await settle();
    });
  };
  server.answer = () => json({}, 500);
  await turnOff();
  expect(dialog()).toMatchObject({ title: 'Error', message: 'Could not turn off coaching. Try again.' });
  expect(mockBack).not.toHaveBeenCalled();
  server.answer = () => json({});
  await turnOff();
  expect(mockBack).toHaveBeenCalledTimes(1);
});

test('what could not be loaded is not replaced by the form as it opens', async () => {
  server.answer = () => json({}, 403);
  await open();
  // This is the label of the form for somebody without a coach, which a refused request must not
  // suggest.
  expect(screen.queryByRole('button', { name: 'Start coaching' })).toBeNull();
  server.answer = () => json({ goal });
  await press('Try again');
  expect(isChosen(/^Keto/)).toBe(true);
});
