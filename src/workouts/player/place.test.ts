/*
 * Checks when the player goes on at the kept place and when it begins anew. Each case opens a
 * player, moves it to the second entry, and then opens another one over the same storage. Without
 * a call of `leave` the first hook stays mounted, as when a page is loaded again: its cleanup,
 * which removes the kept place, doesn't run.
 */
import { act, renderHook } from '@testing-library/react';

import { startOver } from '@/testing/startOver';

import { useKeptPlace } from './place';
import { entriesOfDetail } from './records';
import { createPlayer } from './state';

/**
 * The four hours that one case lets pass have to exceed PAUSE_MS, or the place would still count.
 */
const HOUR_MS = 3_600_000;
/** The same exercise twice. */
const exercises = [5, 5, 6].map((id, order) => ({ id: order + 7, order, exercise: { id, name: 'Squat' } }));

interface Address {
  exerciseId?: string;
  version?: string;
}

/** Opens the player at an address; its exercises come after what the device keeps. */
async function open({ exerciseId, version }: Address = {}) {
  // The empty act lets the stored place be read and handed to the player before any entries are
  // installed. `index` is a function because the spread state is a snapshot, which later moves
  // don't change.
  const player = createPlayer('12');
  player.getState().set({ wantedExerciseId: exerciseId ?? null });
  const { unmount } = renderHook(() => useKeptPlace(player, exerciseId, version));
  await act(async () => {});
  act(() => player.getState().install(entriesOfDetail({ id: 12, exercises })));
  return { ...player.getState(), index: () => player.getState().currentIndex, leave: unmount };
}

beforeEach(() => startOver());
afterEach(() => jest.restoreAllMocks());

it.each<[string, Address, Address, number]>([
  ['goes on where the page was loaded again', {}, {}, 1],
  [
    'goes on there also after an exercise was asked for',
    { exerciseId: '6', version: '1' },
    { exerciseId: '6', version: '1' },
    1,
  ],
  [
    'shows an exercise that is asked for since',
    { exerciseId: '6', version: '1' },
    { exerciseId: '6', version: '2' },
    2,
  ],
])('%s', async (_, before, after, index) => {
  // Exercise 6 is the last of three, so one step back from it leads to index 1, as does one step
  // on from the start.
  const player = await open(before);
  act(() => (before.exerciseId ? player.showPrevious() : player.showNext()));
  expect(player.index()).toBe(1);
  expect((await open(after)).index()).toBe(index);
});

it.each(['was left', 'was finished', 'is over for hours'])(
  'begins with the first exercise where the workout %s',
  async (end) => {
    // Leaving removes the kept place, finishing overwrites its key with an empty one, and the late
    // clock makes it too old.
    const player = await open();
    act(() => player.showNext());
    if (end === 'was left') player.leave();
    if (end === 'was finished') act(() => player.openDialog({ name: 'finished' }));
    if (end === 'is over for hours') jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 4 * HOUR_MS);
    expect((await open()).index()).toBe(0);
    jest.restoreAllMocks();
  },
);
