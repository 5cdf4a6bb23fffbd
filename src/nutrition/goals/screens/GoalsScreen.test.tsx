/*
 * Renders the whole goals screen against a fake server and checks two things: what the fields show
 * and which POST bodies leave. Each test starts with a loaded goal and a coach with whom nothing
 * is shared. The helpers type, press and read back, and `settle` lets pending answers arrive
 * before anything is expected.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useEffect } from 'react';

import { clearJsonCache } from '@/core/cache/jsonCache';
import { sentRequests, server } from '@/native/http/fake';
import type { HttpAnswer, HttpRequest } from '@/native/http/types';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useNutritionStore } from '../../store';
import { GoalsScreen } from './GoalsScreen';

/**
 * Jest lifts `jest.mock` above the imports and lets its factory use outer variables only if their
 * names begin with "mock", hence this alias.
 */
const mockUseEffect = useEffect;
// Without a navigator, focus is treated as mounting: the effect runs once, and again only when its
// identity changes.
jest.mock('expo-router', () => ({ useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]) }));

const goal = { calories: 2000, proteinG: 140, carbsG: 200, fatG: 70, dietStyle: 'balanced', sugarCapG: 50 };
const field = (label: string) => screen.getByLabelText<HTMLInputElement>(label);
const type = (label: string, value: string) => fireEvent.change(field(label), { target: { value } });
const press = (name: string | RegExp, role = 'button') =>
  act(async () => {
    fireEvent.click(screen.getByRole(role, { name }));
    await settle();
  });
const dialog = () => useDialogStore.getState().config;
/**
 * Bodies of the POSTs in the order they were sent. Loads are GETs and don't show up here.
 */
const writes = () =>
  sentRequests.filter(({ method }) => method === 'POST').map(({ body }) => JSON.parse(body as string) as unknown);

const answers: Record<string, (request: HttpRequest) => HttpAnswer> = {
  '/api/nutrition/goals/': ({ method, body }) =>
    json(method === 'POST' ? { ...goal, ...(JSON.parse(body as string) as object) } : goal),
  '/api/coaching/sharing/nutrition/': () => json({ hasCoach: true, share: false }),
};

// The stores and the cache are emptied before rendering, or the first load could show the goal of
// an earlier test. The answers must be set by then too, as mounting already sends requests.
beforeEach(async () => {
  startOver();
  await clearJsonCache();
  useDialogStore.getState().close();
  server.answer = (request) => answers[new URL(request.url).pathname]?.(request) ?? json({});
  render(<GoalsScreen />);
  await act(() => settle());
});

// Protein was typed as 150, so the server's 120 doesn't show, while the untouched carbs follow
// from 200 to 220. Choosing a diet goes through `replaceTargets`, which drops the 150 and lets 180
// appear.
test('what is typed outlives another load, and gives way to another diet', async () => {
  type('Protein (g)', '150');
  server.answer = () => json({ ...goal, proteinG: 120, carbsG: 220 });
  await act(() => useNutritionStore.getState().fetchGoal());
  expect([field('Protein (g)').value, field('Carbs (g)').value]).toEqual(['150', '220']);
  server.answer = () => json({ ...goal, proteinG: 180, dietStyle: 'high_protein' });
  await press(/^High protein/, 'radio');
  expect(field('Protein (g)').value).toBe('180');
  expect(screen.getByRole('radio', { name: /^Extra high/ }).getAttribute('aria-disabled')).toBe('true');
});

// Text that can't be read stops the save without a dialog, since the field reports it. Empty
// calories can be read, as 0, and are stopped by the dialog instead.
test('nothing is saved of what is no number', async () => {
  type('Protein (g)', 'a lot');
  await press('Save Goals');
  expect(dialog()).toBeNull();
  expect((await screen.findByRole('status')).textContent).toMatch(/^Enter a number/);
  type('Protein (g)', '140');
  type('Daily calories (kcal)', '');
  await press('Save Goals');
  expect(dialog()?.title).toBe('Missing info');
  expect(writes()).toEqual([]);
});

// Sugar starts at 50 and is cleared, so 0 is sent. Sodium goes out as 0 too, because a loaded goal
// makes the section send all its fields.
test('an empty field takes its limit away', async () => {
  type('Sugar max (g)', '');
  type('Fiber min (g)', '30');
  await press('Save Targets');
  expect(writes()).toEqual([{ fiber_goal_g: 30, sugar_cap_g: 0, sodium_cap_mg: 0 }]);
  expect(dialog()?.title).toBe('Saved');
});

// `beforeEach` has already shown a loaded goal, so that screen is taken down first. With the GET
// refused, only the typed 2100 is sent, and no zeros for protein, carbs and fat.
test('targets that could not be loaded stay when others are saved', async () => {
  cleanup();
  startOver();
  await clearJsonCache();
  server.answer = ({ method, url }) => json({}, method === 'GET' && url.includes('/goals/') ? 403 : 200);
  render(<GoalsScreen />);
  await act(() => settle());
  type('Daily calories (kcal)', '2100');
  await press('Save Goals');
  expect(writes()).toEqual([{ calories: 2100 }]);
});

// Nothing is awaited between the taps: the second finds the switch under its new name before the
// server has answered the first.
test('two quick taps on sharing reach the server in their order', async () => {
  const tap = (name: string) => fireEvent.click(screen.getByRole('switch', { name }));
  tap('Sharing is OFF');
  tap('Sharing is ON');
  await act(() => settle());
  expect(writes()).toEqual([{ share: true }, { share: false }]);
});
