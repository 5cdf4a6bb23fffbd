/** @jest-environment node */
import { flushOutbox, startOutboxAutoFlush, useSocialOutbox } from '@/core/queue/store';
import { server } from '@/native/http/fake';
import { otherTab } from '@/native/tabs/fake';
import { noAnswer, settle } from '@/testing/answers';
import { useService } from '@/testing/useService';
import { resetInMemoryAccountState, setActiveViewerScope } from '@/core/session/viewer';

import type { RunLogRequest } from '../records';
import { useRunningStore } from '../store';
import { createRunKeeper, findKeptRuns } from './keptRun';
import { saveFormLater } from './saveLater';

// The subscription never calls back, so no lifecycle event can set off work in the middle of a
// test.
jest.mock('@/native/lifecycle', () => ({ lifecycle: { subscribe: () => () => {} } }));

const service = useService('ana');
/**
 * The time follows from 3 m/s, so 3000 m take 1000 s.
 */
const request = (distance_m: number, date = '2026-05-04'): RunLogRequest => ({
  date,
  distance_m,
  duration_s: distance_m / 3,
  run_type: 'easy',
  source: 'gps',
});
/**
 * Changes the account as a new sign-in would: state in memory is cleared first, so whatever the
 * next viewer finds must come from what was kept.
 */
const change = (viewerId: number) => {
  resetInMemoryAccountState();
  setActiveViewerScope(viewerId);
};
/**
 * Gives one entry per run instead of a sum, so a run that was saved twice shows up as two numbers.
 */
const metresOn = (day: string) =>
  useRunningStore.getState().runs.flatMap(({ date, distance_m }) => (date === day ? distance_m : []));
/**
 * Fetches first, so that the list includes what the service has and not just what the store
 * believed before.
 */
const savedMetres = async (day = '2026-05-04') => {
  await useRunningStore.getState().fetchRuns();
  return metresOn(day);
};
/**
 * The service does handle the request and just its answer is lost. The run is then saved although
 * the sender has to take it for failed, which is the case where a second try could double it.
 */
const loseAnswers = () => {
  server.answer = async (sent) => {
    await service.handle(sent);
    return noAnswer();
  };
};

// The run object is changed in place between the two calls. Finding 950 in the end shows that the
// keeper asks its function again at keepOnTheWay and doesn't hold on to the first 900.
it('waits for its runner while somebody else is signed in', async () => {
  setActiveViewerScope(7);
  const run = { metres: 900 };
  const keeper = createRunKeeper('live', () => run);
  keeper.keep();
  run.metres = 950;
  keeper.keepOnTheWay();
  await settle();
  keeper.close();

  // 71 begins with the same digit as 7, so a lookup that compared just the start of the viewer's
  // id would hand over the run here.
  for (const other of [8, 71]) {
    change(other);
    expect(await findKeptRuns('live')).toEqual([]);
  }
  change(7);
  expect(await findKeptRuns('live')).toMatchObject([{ run: { metres: 950 } }]);
  // The same viewer asks for the other kind, which must not turn up a live run.
  expect(await findKeptRuns('treadmill')).toEqual([]);
});

it('is left alone while another tab records it, and forgotten once it is discarded', async () => {
  const keeper = createRunKeeper('live', () => ({}));
  keeper.keep();
  keeper.close();
  const [found] = await findKeptRuns('live');
  // Taking the lead under the run's own name is how another tab marks it as being recorded. Once
  // that tab closes, the run can be taken up again.
  const closeTab = otherTab.takeLead(found!.name);
  expect(await findKeptRuns('live')).toEqual([]);
  closeTab();
  // Passing `found` makes the new keeper continue that kept run, so forgetting it leaves nothing
  // behind.
  const second = createRunKeeper('live', () => ({}), found);
  second.keep();
  second.forget();
  expect(await findKeptRuns('live')).toEqual([]);
});

// Three lengths of one run are sent: 3000 m by the first keeper, then 4200 m and 4500 m by the one
// that takes over after the restart. The service must end up with a single run of the last length.
it('saves a run once, as it is in the end, although the first answers were lost and the app was started again', async () => {
  loseAnswers();
  const first = createRunKeeper('live', () => ({}));
  await expect(first.save(request(3000))).rejects.toThrow();
  first.close();
  await settle();

  const [found] = await findKeptRuns('live');
  const second = createRunKeeper('live', () => ({}), found);
  let isSilent = false;
  // Once a key ending in ".1" has come by, that answer and all later ones are lost. The service
  // has still handled the request, so the next save meets a run that is already there with 4200 m.
  server.answer = async (sent) => {
    const answer = await service.handle(sent);
    // The longer run arrives in place of the shorter one, and then there is no reception.
    isSilent ||= Boolean(sent.headers?.['Idempotency-Key']?.endsWith('.1'));
    return isSilent ? noAnswer() : answer;
  };
  await expect(second.save(request(4200))).rejects.toThrow();
  server.answer = service.handle;
  await second.save(request(4500));
  // Keeping again after a successful save must not bring the run back, as the empty list at the
  // end shows.
  second.keep();
  second.close();
  await settle();
  expect(await savedMetres()).toEqual([4500]);
  expect(await findKeptRuns('live')).toEqual([]);
});

// Loses the answer to the first POST and lets all others through. The save has to resolve without
// the caller trying again, and still leave one run.
it('is saved once, and nobody hears of a failure, where only one answer was lost', async () => {
  const day = '2026-05-09';
  let isLost = false;
  server.answer = async (sent) => {
    const answer = await service.handle(sent);
    if (isLost || sent.method !== 'POST') return answer;
    isLost = true;
    return noAnswer();
  };
  await createRunKeeper('live', () => ({})).save(request(7000, day));
  expect(await savedMetres(day)).toEqual([7000]);
});

// The failed save may already have left 3000 m with the service. Putting the run aside with 5000 m
// must replace that and not add to it.
it('stands among the runs once it is put aside, and is saved once as soon as somebody answers', async () => {
  const day = '2026-05-06';
  await useRunningStore.getState().fetchRuns();
  const stopSending = startOutboxAutoFlush();
  loseAnswers();
  const keeper = createRunKeeper('live', () => ({}));
  await expect(keeper.save(request(3000, day))).rejects.toThrow();
  await keeper.putAside(request(5000, day));
  // Nothing has been answered yet, so this entry comes from the queue, and the keeper has let go
  // of the run.
  expect(metresOn(day)).toEqual([5000]);
  expect(await findKeptRuns('live')).toEqual([]);

  server.answer = service.handle;
  await settle(1100);
  await flushOutbox();
  await settle();
  // Checked before the next fetch: the waiting entry has to give way to the saved one without a
  // reload, and without both being listed.
  expect(useRunningStore.getState().runs.some(({ isWaiting }) => isWaiting)).toBe(false);
  expect(metresOn(day)).toEqual([5000]);
  expect(await savedMetres(day)).toEqual([5000]);
  stopSending();
});

// The opposite of a repeated save: three equal requests that are separate runs. Day, distance and
// time alone must therefore not be taken as a sign of the same run.
it('is two runs where somebody logs the same way there and back by hand, without reception', async () => {
  const day = '2026-05-08';
  const stopSending = startOutboxAutoFlush();
  await useRunningStore.getState().logRun(request(2000, day));
  server.answer = noAnswer;
  for (let times = 0; times < 2; times += 1) {
    // The list is read anew in each round, so the second call also sees the run that the first one
    // left waiting.
    await saveFormLater(request(2000, day), useRunningStore.getState().runs);
    await settle();
  }
  expect(metresOn(day)).toEqual([2000, 2000, 2000]);
  server.answer = service.handle;
  await settle(1100);
  await flushOutbox();
  await settle();
  expect(await savedMetres(day)).toEqual([2000, 2000, 2000]);
  stopSending();
});

// The keeper was made for viewer 7 and is used after 8 has signed in. The run must not enter the
// queue of 8, so no entry is made and it stays kept for 7.
it('stays for its runner when it is put aside after their session has ended', async () => {
  setActiveViewerScope(7);
  const keeper = createRunKeeper('live', () => ({ metres: 900 }));
  keeper.keep();
  change(8);
  keeper.close();
  await keeper.putAside(request(900));
  expect(useSocialOutbox.getState().entries).toEqual([]);
  change(7);
  expect(await findKeptRuns('live')).toMatchObject([{ run: { metres: 900 } }]);
});

it('is in the history also after a start without reception, once the queue has saved it', async () => {
  const day = '2026-05-07';
  // Loads the history before the run exists, so the queue's save has to bring this kept copy up to
  // date.
  await useRunningStore.getState().fetchYear(true);
  await settle();
  const stopSending = startOutboxAutoFlush();
  await createRunKeeper('live', () => ({})).putAside(request(6000, day));
  await flushOutbox();
  await settle();
  expect(metresOn(day)).toEqual([6000]);
  stopSending();

  // With memory cleared and no answer from the server, the 6000 m can come just from what the
  // device holds.
  resetInMemoryAccountState();
  server.answer = noAnswer;
  await useRunningStore.getState().fetchYear();
  expect(metresOn(day)).toEqual([6000]);
});

// The server's promise never settles, so the save can end only by its own time limit. During the
// wait the run isn't offered, although its keeper is closed; after the failure it is.
it('gives a save up that nobody answers, and offers the run to nobody before that', async () => {
  server.answer = () => new Promise(() => {});
  const keeper = createRunKeeper('live', () => ({ metres: 3000 }));
  // Has to come before the save, so that the timers it starts are the fake ones that the test
  // moves on.
  jest.useFakeTimers();
  // The catch is attached at once, because the save fails while the clock is being advanced,
  // before anything awaits it.
  const saving = keeper.save(request(3000)).catch(() => 'failed');
  keeper.close();
  await jest.advanceTimersByTimeAsync(1000);
  expect(await findKeptRuns('live')).toEqual([]);
  await jest.advanceTimersByTimeAsync(30_000);
  jest.useRealTimers();
  expect(await saving).toBe('failed');
  expect(await findKeptRuns('live')).toMatchObject([{ run: { metres: 3000 } }]);
});
