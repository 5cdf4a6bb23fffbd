import { act, fireEvent, render, screen } from '@testing-library/react';

import { planDayFrom } from '@/coaching/planRecords';
import { useCoachingStore } from '@/coaching/store';
import { ApiRequestError } from '@/core/api/client';

import { PlanStrip } from './PlanStrip';

const mockPush = jest.fn();
let mockIsFocused = true;
jest.mock('expo-router', () => ({
  useRouter: () => ({ push: mockPush }),
  useNavigation: () => ({ isFocused: () => mockIsFocused }),
}));

const day = (id: string, name: string, exercises: string[]) =>
  planDayFrom({
    id,
    name,
    weekNumber: 1,
    dayNumber: 2,
    exercises: exercises.map((exercise) => ({ id: exercise, exerciseDetail: { name: exercise } })),
  });
const onLogged = jest.fn();
const days = [day('a', 'Legs', ['Squat', 'Lunge', '', 'Curl', 'Plank']), day('b', '', ['Row'])];
const button = (name: string) => screen.getByRole('button', { name });

beforeEach(() => render(<PlanStrip planDetail={{ title: 'Run Strong', days }} onLogged={onLogged} />));

test('shows each day with the beginning of its exercises', () => {
  for (const text of ['Legs', '5 exercises', '· Exercise', '+2 more', 'W1 D2', '1 exercise', '· Row']) {
    screen.getByText(text);
  }
  expect(screen.queryByText('· Curl')).toBeNull();
});

test('has no heading over nothing while the trainer has yet to add days', () => {
  render(<PlanStrip planDetail={{ title: 'Just begun', days: [] }} onLogged={onLogged} />);
  expect(screen.queryByText(/Just begun/)).toBeNull();
});

test('makes a workout of one day at a time and opens it, or says why not', async () => {
  const refusal = new ApiRequestError('refused', { status: 404, data: { detail: 'This day is not in your plan.' } });
  const logPlanDay = jest.fn().mockRejectedValueOnce(refusal).mockRejectedValueOnce(new Error(''));
  act(() => useCoachingStore.setState({ logPlanDay }));
  const log = () => act(async () => void fireEvent.click(button('Log Workout Legs')));
  await log();
  screen.getByText('This day is not in your plan.');
  await log();
  screen.getByText('Could not create workout. Please try again.');
  expect(mockPush).not.toHaveBeenCalled();

  let finish = (_workoutId: string) => {};
  logPlanDay.mockReturnValueOnce(new Promise((resolve) => (finish = resolve)));
  await log();
  expect(screen.queryByText(/Could not/)).toBeNull();
  expect(button('Log Workout W1 D2').getAttribute('aria-disabled')).toBe('true');
  await act(async () => finish('12'));
  expect(mockPush).toHaveBeenCalledWith('/workouts/12/play');
  expect(onLogged).toHaveBeenCalledTimes(1);

  // Nobody is taken away from where they went meanwhile.
  logPlanDay.mockImplementationOnce(async () => {
    mockIsFocused = false;
    return '13';
  });
  await log();
  expect(onLogged).toHaveBeenCalledTimes(2);
  expect(mockPush).toHaveBeenCalledTimes(1);
});
