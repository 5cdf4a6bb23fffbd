/*
 * Tests the exercise store against a fake server and a fake database, mostly for what happens when
 * answers come late, out of order or not at all. A test sets `server.answer`, calls the store's
 * actions and then looks at its lists and at the requests sent. Where the order counts,
 * `answerLater` holds the answers back and `settle` lets the store get as far as it can without
 * them. Store, cache and request log are shared, so they are emptied before each test.
 */
import { cacheKeyForRequest, clearJsonCache, readJsonCache, writeJsonCache } from '@/core/cache/jsonCache';
import { forgetMedia } from '@/core/media/upkeep';
import { resetInMemoryAccountState } from '@/core/session/viewer';
import { sentRequests, server } from '@/native/http/fake';
import { NoAnswerError, type HttpAnswer, type HttpRequest } from '@/native/http/types';
import { forgetDatabases } from '@/native/sqlite/fake';
import { settle } from '@/testing/answers';

import { forgetStreamsOf } from './hls/upkeep';
import { useExerciseStore } from './store';

// Replaced so that the tests can see whose media and streams are given up. Jest lifts these calls
// above the imports, so the store gets the mocks.
jest.mock('@/core/media/upkeep', () => ({ forgetMedia: jest.fn(async () => {}) }));
jest.mock('./hls/upkeep', () => ({ forgetStreamsOf: jest.fn(async () => {}) }));

/**
 * Called anew for each look: a state kept from before an action would still hold the old lists.
 */
const library = useExerciseStore.getState;
const OWN = '/api/exercises/?mine=true';
const json = (body: unknown, status = 200): HttpAnswer => ({ status, body: JSON.stringify(body) });
/**
 * Stands for a request that gets no answer at all, unlike one that the server answers with an
 * error status.
 */
const offline = () => {
  throw new NoAnswerError('network');
};
const records = (...ids: number[]) => ids.map((id) => ({ id, name: `Exercise ${id}` }));
/**
 * The ids are numbers here as in a server's answer, while the store keeps them as strings; `idsOf`
 * turns them back for comparing.
 */
const pageOf = (next: string | null, ...ids: number[]) => ({ next, results: records(...ids) });
const idsOf = (list: readonly { id: string }[]) => list.map(({ id }) => Number(id));

/** Answers wait until the test gives them, in any order. */
function answerLater() {
  // Filled in the order in which requests go out: `answers[0]` answers the first one after this
  // call, and `pop()` the latest still waiting.
  const waiting: ((answer: HttpAnswer) => void)[] = [];
  server.answer = () => new Promise((resolve) => waiting.push(resolve));
  return waiting;
}

beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  jest.spyOn(console, 'error').mockImplementation(() => {});
  // Before the cache is cleared, the state in memory goes too, or lists from the former test would
  // still stand in the store.
  resetInMemoryAccountState();
  await clearJsonCache();
  sentRequests.length = 0;
});
afterAll(forgetDatabases);

describe('the own list', () => {
  it('shows what the device keeps, however old, and goes on showing it without reception', async () => {
    // With 1 as its last argument the entry counts as out of date almost at once, and the own list
    // has to show it all the same.
    await writeJsonCache(cacheKeyForRequest(OWN), pageOf(null, 1, 2), 1);
    server.answer = offline;
    await library().fetchMyExercises();
    expect(library()).toMatchObject({ myExercisesAnswer: 'known', isLoadingMyExercises: false });
    expect(idsOf(library().myExercises)).toEqual([1, 2]);
  });

  it('tells an empty library from one that could not be loaded', async () => {
    server.answer = offline;
    await library().fetchMyExercises();
    expect(library()).toMatchObject({ myExercises: [], myExercisesAnswer: 'failed' });
    // A bare array is taken as a whole list, just like a page with `results`.
    server.answer = () => json([]);
    await library().fetchMyExercises();
    expect(library()).toMatchObject({ myExercises: [], myExercisesAnswer: 'known' });
  });

  it('keeps the pages that were loaded below when the first one comes anew', async () => {
    server.answer = () => json(pageOf('http://kavel.test/2', 5, 4));
    await library().fetchMyExercises();
    server.answer = () => json(pageOf('http://kavel.test/3', 3, 2));
    await library().fetchMoreMyExercises();
    // The new first page, 6 and 5, meets the old list at 5. So 4, 3 and 2 stay below it, and the
    // next page is still the one after 2, not the one after 5.
    server.answer = () => json(pageOf('http://kavel.test/2b', 6, 5));
    await library().fetchMyExercises();
    expect(idsOf(library().myExercises)).toEqual([6, 5, 4, 3, 2]);
    expect(library().myExercisesNextPage).toBe('http://kavel.test/3');

    // With `afresh` the pages below are dropped, and the next page is that of the new answer.
    await library().fetchMyExercises({ afresh: true });
    expect(idsOf(library().myExercises)).toEqual([6, 5]);
    expect(library().myExercisesNextPage).toBe('http://kavel.test/2b');
    // No next page means that 6 is all there is, so the 5 that was listed has to go.
    server.answer = () => json(pageOf(null, 6));
    await library().fetchMyExercises();
    expect(idsOf(library().myExercises)).toEqual([6]);
    // Sends nothing, as there is no further page: the five requests are the four loads of a first
    // page and the one of a second.
    await library().fetchMoreMyExercises();
    expect(sentRequests).toHaveLength(5);
  });

  it('drops a next page that belongs to the list as it was before, and asks for that of the new one', async () => {
    server.answer = () => json(pageOf('http://kavel.test/2', 5, 4));
    await library().fetchMyExercises();
    const answers = answerLater();
    const more = library().fetchMoreMyExercises();
    const anew = library().fetchMyExercises();
    await settle();
    // The reload, sent second, is answered first. The older request for page 2 then brings 3 and
    // 2, which followed 5 and 4 and have no place below 9 and 8.
    answers[1]!(json(pageOf('http://kavel.test/2b', 9, 8)));
    await anew;
    answers[0]!(json(pageOf('http://kavel.test/3', 3, 2)));
    await settle();
    expect(idsOf(library().myExercises)).toEqual([9, 8]);
    expect(sentRequests.at(-1)?.url).toBe('http://kavel.test/2b');
    answers[2]!(json(pageOf(null, 7)));
    // The first call for more ends only here, after the page that belongs to the new list has
    // come.
    await more;
    expect(idsOf(library().myExercises)).toEqual([9, 8, 7]);
  });

  it('does not get a deleted exercise back from an answer that was on its way', async () => {
    server.answer = () => json(pageOf(null, 1, 2));
    await library().fetchMyExercises();
    const answers = answerLater();
    const load = library().fetchMyExercises();
    await settle();
    const deletion = library().deleteExercise('1', { everywhere: true });
    await settle();
    expect(sentRequests.at(-1)).toMatchObject({ method: 'DELETE', url: expect.stringMatching(/\/1\/\?delete_every/) });
    // Three requests are in play: 0 is the load, 1 the deletion, and 2 the load that is sent
    // again.
    answers[1]!({ status: 204, body: '' });
    await deletion;
    expect(idsOf(library().myExercises)).toEqual([2]);
    // Written before the deletion, as it were: it still lists 1, and taking it over would bring
    // the exercise back.
    answers[0]!(json(pageOf(null, 1, 2)));
    await settle();
    expect(idsOf(library().myExercises)).toEqual([2]);
    // So it is asked for again.
    answers[2]!(json(pageOf(null, 2)));
    await load;
    expect(idsOf(library().myExercises)).toEqual([2]);
  });

  it('keeps what was changed while a slow answer was on its way', async () => {
    server.answer = () => json(pageOf(null, 1));
    await library().fetchMyExercises();
    const answers = answerLater();
    const name = () => library().myExercises[0]!.name;
    const slow = library().fetchMyExercises();
    await settle();
    // A change shown during the load outlasts the answer, which still has the old name, and one
    // answer is enough to end the load.
    library().showChange('1', { name: 'Renamed there' });
    answers.pop()!(json(pageOf(null, 1)));
    await slow;
    expect(name()).toBe('Renamed there');

    const load = library().fetchMyExercises();
    await settle();
    // An edit goes further: the answer under way is passed over and the list asked for once more.
    // That second answer was requested after the edit, so its name counts, even though it is
    // another one.
    const edit = library().editExercise('1', { name: 'Renamed here' }, async () => ({ name: 'Renamed here' }));
    expect(name()).toBe('Renamed here');
    await edit;
    answers.pop()!(json(pageOf(null, 1)));
    await settle();
    expect(name()).toBe('Renamed here');
    answers.pop()!(json({ results: [{ id: 1, name: 'Renamed elsewhere' }] }));
    await load;
    expect(name()).toBe('Renamed elsewhere');
  });

  it('has what was made while a slow answer was on its way', async () => {
    const answers = answerLater();
    void library().fetchMyExercises();
    await settle();
    // `isChanged` says that the list on the server is another by now. An answer with 1 alone does
    // not end this load; it waits for the one that has 2 as well.
    const load = library().fetchMyExercises({ isChanged: true });
    answers.pop()!(json(pageOf(null, 1)));
    await settle();
    answers.pop()!(json(pageOf(null, 2, 1)));
    await load;
    expect(idsOf(library().myExercises)).toEqual([2, 1]);
  });

  it('never shows the former viewer’s exercises to the next one', async () => {
    const answers = answerLater();
    const loads = [library().fetchMyExercises(), library().fetchPublicExercises(), library().fetchExerciseById('1')];
    await settle();
    // The account changes between the requests and their answers, so whatever arrives now was
    // meant for the former viewer.
    resetInMemoryAccountState();
    for (const answer of answers) answer(json(pageOf(null, 1)));
    await Promise.all(loads);
    expect(library()).toMatchObject({ exercises: [], myExercises: [], publicExercises: [] });
  });
});

it('keeps the public list, with the pages below, whether it can be loaded anew or not', async () => {
  server.answer = () => json(pageOf('http://kavel.test/2', 5, 4));
  await library().fetchPublicExercises();
  server.answer = () => json(pageOf('http://kavel.test/3', 3, 2));
  await library().fetchMorePublicExercises();
  // A failed reload leaves both the list and its `known` state alone, for there is still something
  // to show.
  server.answer = offline;
  await library().fetchPublicExercises();
  expect(idsOf(library().publicExercises)).toEqual([5, 4, 3, 2]);
  // Joined at 5 like the own list: 6 goes on top, and the next page remains the one after 2.
  server.answer = () => json(pageOf('http://kavel.test/2b', 6, 5));
  await library().fetchPublicExercises();
  expect(idsOf(library().publicExercises)).toEqual([6, 5, 4, 3, 2]);
  expect(library()).toMatchObject({ publicExercisesNextPage: 'http://kavel.test/3', publicExercisesAnswer: 'known' });
});

describe('suggestions', () => {
  const found = () => idsOf(library().suggestedExercises);

  it('belong to the latest query, whichever answer comes last', async () => {
    const answers = answerLater();
    // The second query is trimmed before it is sent and kept, hence `squat` without spaces below.
    const searches = ['sq', ' squat '].map((query) => library().fetchSuggestedExercises(query));
    await settle();
    answers[1]!(json(records(2)));
    await searches[1];
    // The answer to `sq` comes last and is passed over, or the user would see results for a text
    // that is no longer typed.
    answers[0]!(json(records(1)));
    await searches[0];
    expect(found()).toEqual([2]);
    expect(library()).toMatchObject({ suggestedExercisesQuery: 'squat', isLoadingSuggestedExercises: false });
    expect(sentRequests[1]?.url).toMatch(/suggest\/\?q=squat&limit=24$/);
  });

  it('come from the device only while they are fresh', async () => {
    // Has to name the same path and parameters as the store's own request, or the entry would not
    // be found.
    const key = cacheKeyForRequest('/api/exercises/suggest/', { q: 'row', limit: 24 });
    server.answer = offline;
    await writeJsonCache(key, records(3), 60_000);
    await library().fetchSuggestedExercises('row');
    expect(found()).toEqual([3]);
    // The same entry, now out of date. Unlike the own list, suggestions are then left empty when
    // there is no reception.
    await writeJsonCache(key, records(3), 1);
    await settle();
    await library().fetchSuggestedExercises('row');
    expect(found()).toEqual([]);
  });

  // Trimmed, the first is a single letter, too short to search for. Both ways empty the list
  // without a request of their own and make the pending search's answer count for nothing.
  it.each([
    ['a query of one letter', () => library().fetchSuggestedExercises(' s ')],
    ['clearing', async () => library().clearSuggestedExercises()],
  ])('end with %s', async (_, end) => {
    const answers = answerLater();
    const search = library().fetchSuggestedExercises('squat');
    await settle();
    await end();
    answers[0]!(json(records(1)));
    await search;
    expect(found()).toEqual([]);
    expect(library().isLoadingSuggestedExercises).toBe(false);
    expect(sentRequests).toHaveLength(1);
  });
});

describe('a single exercise', () => {
  const answerWith = (answer: (request: HttpRequest) => HttpAnswer) => {
    server.answer = answer;
  };
  // Runs after the outer `beforeEach`, so each test starts with 1 and 2 in the own list and with
  // no calls counted.
  beforeEach(async () => {
    jest.mocked(forgetMedia).mockClear();
    jest.mocked(forgetStreamsOf).mockClear();
    answerWith(() => json(pageOf(null, 1, 2)));
    await library().fetchMyExercises();
  });

  it('is renewed where it stands, or joins the list at its end', async () => {
    answerWith(() => json({ id: 1, name: 'Squat', likeCount: 4 }));
    // The id may be given as a number and comes back as a string. `exercises` is still empty, so 1
    // is added there, while in `myExercises` it is renewed in place.
    await expect(library().fetchExerciseById(1, ['myExercises', 'exercises'])).resolves.toMatchObject({ id: '1' });
    answerWith(() => json({ id: 9 }));
    await library().fetchExerciseById('9', ['myExercises']);
    expect(idsOf(library().myExercises)).toEqual([1, 2, 9]);
    expect(library().myExercises[0]).toMatchObject({ name: 'Squat', likeCount: 4 });
    expect(idsOf(library().exercises)).toEqual([1]);
    // The cache holds the answer as the server sent it, with the id still a number.
    await expect(readJsonCache(cacheKeyForRequest('/api/exercises/9/'))).resolves.toMatchObject({ value: { id: 9 } });
  });

  // Only 404 and 403 say that the exercise is gone for this viewer. A failing server or a missing
  // network says nothing about it, so list and media stay.
  it.each([
    ['leaves', 'the server has it no longer', () => json({}, 404), [2], true],
    ['leaves', 'the viewer may see it no longer', () => json({}, 403), [2], true],
    ['stays in', 'the server fails', () => json({}, 500), [1, 2], false],
    ['stays in', 'there is no reception', offline, [1, 2], false],
  ])('%s the list, with its own media alone, when %s', async (_what, _when, answer, left, isLost) => {
    const thumbnailUrl = 'http://localhost/media/1.jpg';
    answerWith(() => json({ id: 1, thumbnailUrl }));
    await library().fetchExerciseById('1', ['myExercises']);
    answerWith(answer);
    await expect(library().fetchExerciseById('1', ['myExercises'])).resolves.toBeNull();
    expect(idsOf(library().myExercises)).toEqual(left);
    // Flattened and freed of empty entries and repeats, so that only the addresses count and not
    // how the calls were grouped.
    const forgotten = jest.mocked(forgetMedia).mock.calls.flat(2).filter(Boolean);
    // Exactly the media of 1: an address of anything else in the list would make this fail.
    expect([...new Set(forgotten)]).toEqual(isLost ? [thumbnailUrl] : []);
    expect(jest.mocked(forgetStreamsOf).mock.calls).toEqual(isLost ? [['1']] : []);
  });
});
