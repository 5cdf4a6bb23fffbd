/*
 * Exercises the race store against a fake server whose answers each test swaps while it runs. The
 * loads go through the store's real actions, and the checks read the state they leave behind or
 * the requests they sent. Edits start a reload of races and outlook that nobody awaits, so a test
 * has to settle before it looks at what the reload brought.
 */
import { answerLater, json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';
import { sentRequests, server } from '@/native/http/fake';

import { useRacesStore } from './store';

const races = useRacesStore.getState;
const race = (id: string, isPrimary = false) => ({ id, name: id, date: '2027-05-02', daysToRace: 9, isPrimary });
const week = (targetKm: number) => ({ index: 0, weekStart: '2027-01-04', targetKm });
/**
 * Cuts everything up to "plan/" and the query, so "/api/running/plan/races/?date=…" becomes
 * "races/" and the plan itself leaves just "GET ".
 */
const asked = () => sentRequests.map(({ method, url }) => `${method} ${url.replace(/.*plan\/|\?.*/g, '')}`);

/** Answers like a server that has these. */
const serverHas = (names: string[], targetKm: number) => {
  server.answer = ({ url }) => {
    if (url.includes('outlook')) return json({ weeks: [week(targetKm)] });
    // The first name is the A-race, so swapping the order of names is how a test changes it.
    return json({ races: names.map((name, index) => race(name, index === 0)) });
  };
};

beforeEach(() => startOver());
afterEach(() => jest.restoreAllMocks());

test('knows of no races before an answer, and keeps them without reception', async () => {
  jest.spyOn(console, 'error').mockImplementation();
  server.answer = noAnswer;
  await races().loadAhead();
  expect(races()).toMatchObject({ races: null, outlook: null });
  serverHas(['a'], 30);
  await races().loadAhead();
  server.answer = noAnswer;
  await races().loadAhead();
  expect(races().races).toHaveLength(1);
});

test('another A-race brings its plan, races and outlook', async () => {
  serverHas(['a', 'b'], 30);
  await races().loadAhead();
  serverHas(['b', 'a'], 42);
  // Emptied here so that asked() lists what makePrimary causes and not the first load.
  sentRequests.length = 0;
  await races().makePrimary('b');
  await settle();
  // The plan is fetched inside the edit, and the reload starts when the edit has ended, so races
  // and outlook come after it.
  expect(asked()).toEqual(['POST races/primary/', 'GET ', 'GET races/', 'GET outlook/']);
  expect(races().races![0]).toMatchObject({ id: 'b', isPrimary: true });
  expect(races().outlook![0]).toMatchObject({ targetKm: 42 });
});

test('a removed race goes at once, and is back when it could not be removed', async () => {
  serverHas(['a', 'b'], 30);
  await races().loadAhead();
  const waiting = answerLater();
  const removing = races().removeRace('b');
  // Checked before anything is awaited: the race must be gone while the request is still open.
  expect(races().races).toHaveLength(1);
  await settle();
  waiting[0]!.answer({}, 500);
  await expect(removing).rejects.toThrow();
  expect(races().races).toHaveLength(2);
});

test('a race that another phone has removed or replaced is no longer there after a tap on it', async () => {
  serverHas(['a', 'b', 'c'], 30);
  await races().loadAhead();
  const names = () => races().races!.map(({ id }) => id);
  const refuse = (left: string[]) => {
    serverHas(left, 30);
    // Taken before the next line replaces it; read later, the wrapper would call itself without
    // end.
    const answer = server.answer;
    server.answer = (request) => (request.method === 'POST' ? json({ detail: 'Not there.' }, 404) : answer(request));
  };
  refuse(['a', 'c']);
  await races().removeRace('b');
  await settle();
  expect(names()).toEqual(['a', 'c']);
  refuse(['a']);
  // A 404 counts as success for a removal but not here, yet the list is reloaded either way.
  await expect(races().makePrimary('c')).rejects.toThrow();
  await settle();
  expect(names()).toEqual(['a']);
});

test('files the races of each country under it, however late they come', async () => {
  const waiting = answerLater();
  const loading = [races().loadEvents('Chile'), races().loadEvents('Peru')];
  await settle();
  const events = (name: string) => ({
    countries: ['Chile', 'Peru'],
    events: [{ id: name, name, distances_m: [5000] }],
  });
  // Peru, asked second, is answered first, so an answer filed under the latest country would land
  // wrong.
  waiting[1]!.answer(events('Lima'));
  await settle();
  waiting[0]!.answer(events('Santiago'));
  await Promise.all(loading);
  expect(races().eventsIn).toMatchObject({
    Chile: [{ name: 'Santiago' }],
    Peru: [{ name: 'Lima', distancesM: [5000] }],
  });
});
