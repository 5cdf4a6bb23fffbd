import { get } from 'node:http';

import { DEMO_PASSWORD } from '../../service/service.ts';
import { askForTokens } from './accounts.mjs';
import { LIVES, prepareLives } from './lives.ts';
import { withService } from './withService.mjs';

const RUNS = 15;

/**
 * What opens the screens, by the coach's view where it begins with "their". Of runs that is the newest; the whole year
 * follows them on a new phone, and once a week.
 */
const answers = {
  Home: 'home/summary/',
  'recent foods': 'nutrition/foods/recent/',
  'calorie coach': 'nutrition/coaching/',
  'the week in food': 'nutrition/coaching/review/',
  'a day of food': 'nutrition/meals/?date=TODAY',
  'their food': 'coaching/progress/nutrition/?client_id=ID',
  'their weight': 'coaching/progress/weight/?client_id=ID',
  appointments: 'coaching/my-sessions/?past=20',
  lifting: 'coaching/progress/exercises/',
  weight: 'coaching/progress/weight/',
  'newest runs': 'running/runs/?days=31&route=outline',
  'a year of runs': 'running/runs/?days=365&route=outline',
  'runs summary': 'running/runs/summary/',
  plan: 'running/plan/',
  Readiness: 'wellness/readiness/',
  workouts: 'workouts/',
  notifications: 'notifications/',
  unread: 'notifications/unread-count/',
  leagues: 'leagues/me/',
};

/** How long the service takes for somebody with three years of data and for their twin, and how much it sends. */
export const measureAnswers = () =>
  withService({ prepare: prepareLives }, async (url) => {
    const signIn = async (username) => {
      const { access } = await askForTokens(url, { username, password: DEMO_PASSWORD });
      return { authorization: `Bearer ${access}` };
    };
    const coach = await signIn('coach');
    const lives = await Promise.all(
      LIVES.map(async ({ username }) => {
        const own = await signIn(username);
        const { id } = await (await fetch(`${url}/api/me/`, { headers: own })).json();
        return { id, own };
      }),
    );
    const today = new Date().toISOString().slice(0, 10);
    const measured = [];
    for (const [name, address] of Object.entries(answers)) {
      const sides = lives.map(() => ({ times: [], bytes: 0 }));
      // In turns, so that whatever else the machine does meets both.
      for (let run = 0; run < RUNS; run++) {
        for (const [index, { id, own }] of lives.entries()) {
          const headers = name.startsWith('their') ? coach : own;
          const start = performance.now();
          sides[index].bytes = await load(`${url}/api/${address.replace('TODAY', today).replace('ID', id)}`, headers);
          sides[index].times.push(performance.now() - start);
        }
      }
      measured.push({ name, sides: sides.map(({ bytes, times }) => ({ bytes, time: median(times) })) });
    }
    return measured;
  });

/** Gives how many bytes go over the line: packed, as a phone gets them. */
const load = (url, headers) =>
  new Promise((resolve, reject) => {
    const request = get(url, { headers: { ...headers, 'accept-encoding': 'gzip' } }, (answer) => {
      let bytes = 0;
      answer.on('data', (part) => (bytes += part.length));
      answer.on('end', () =>
        answer.statusCode === 200 ? resolve(bytes) : reject(new Error(`${url} was answered with ${answer.statusCode}`)),
      );
    });
    request.on('error', reject);
  });

const median = (values) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)];
