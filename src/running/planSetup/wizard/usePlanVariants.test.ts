/*
 * Checks what the plan choice keeps and what it says when a preview fails, with the faked server
 * answering each request. Plans stay on offer after a failure only if they were proposed for the
 * same goal.
 */
import { act, renderHook } from '@testing-library/react';

import { server } from '@/native/http/fake';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { json, noAnswer } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import type { PlanSetupRequest } from '../../plan';
import { usePlanVariants } from './usePlanVariants';

const marathon: PlanSetupRequest = { goal_type: 'race', race_distance_m: 42195 };

test('plans for another race are not offered when the new ones do not come', async () => {
  startOver();
  const { result } = renderHook(() => usePlanVariants());
  const load = (goal: PlanSetupRequest) => act(() => result.current.load(goal));
  server.answer = () => json({ variants: [{ key: 'balanced', runsPerWeek: 4 }] });
  await load(marathon);
  server.answer = noAnswer;
  // A copy is a new object with the same content, so this passes only while goals are compared by
  // content and not by identity.
  await load({ ...marathon });
  expect(result.current.chosen?.runsPerWeek).toBe(4);
  await load({ ...marathon, race_distance_m: 5000 });
  expect(result.current).toMatchObject({ variants: [], chosen: null });
});

test('a refusal says why, and blames no connection', async () => {
  startOver();
  const { result } = renderHook(() => usePlanVariants());
  // The detail of the refusal is expected in the dialog in place of the fallback about the
  // connection.
  server.answer = () => json({ detail: 'Choose a race that is closer.' }, 400);
  await act(() => result.current.load(marathon));
  expect(useDialogStore.getState().config?.message).toBe('Choose a race that is closer.');
});
