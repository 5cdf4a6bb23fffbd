import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';

import { hurriedContexts } from './test';

/** Seconds since the start, latitude, longitude, accuracy, altitude, altitude accuracy, speed. */
type RecordedFix = [number, number, number, number, number, number, number];

/** A run of 4.8 km with a red light, a lost signal, a street canyon and a jump. */
export const recordedRun = JSON.parse(readFileSync('src/testing/recordedRun.json', 'utf8')) as {
  metres: number;
  fixes: RecordedFix[];
};

/**
 * The page lives by a clock that `runOn` moves, and its location service plays the recorded run by that clock: every
 * watch from the beginning.
 */
export async function playRecordedRun(page: Page): Promise<void> {
  await page.clock.install();
  // Drawn by a test machine, the map would take longer than the run.
  await page.route('**/maplibre*', (route) => route.abort());
  // What the tab bar asks every minute, the clock would overtake.
  await page.route('**/unread-count/', (route) => route.fulfill({ json: { count: 0 } }));
  await page.addInitScript((fixes) => {
    const watchPosition = (onFix: PositionCallback) => {
      const begun = Date.now();
      let next = 0;
      return setInterval(() => {
        for (; next < fixes.length && begun + fixes[next]![0] * 1000 <= Date.now(); next++) {
          const [second, latitude, longitude, accuracy, altitude, altitudeAccuracy, speed] = fixes[next]!;
          const coords = { latitude, longitude, accuracy, altitude, altitudeAccuracy, speed, heading: null };
          onFix({ timestamp: begun + second * 1000, coords } as GeolocationPosition);
        }
      }, 500);
    };
    const geolocation = { watchPosition, clearWatch: (id: number) => clearInterval(id) };
    Object.defineProperty(navigator, 'geolocation', { value: geolocation });
  }, recordedRun.fixes);
}

/** In small steps, so that what takes real time, such as a request, keeps up with the clock. */
export async function runOn(page: Page, seconds: number): Promise<void> {
  hurriedContexts.add(page.context());
  for (let left = seconds; left > 0; left -= 30) {
    await page.clock.runFor(Math.min(left, 30) * 1000);
    await page.waitForTimeout(10);
  }
}

/** The phone is in a pocket, and sleeps: no timer runs and no fix comes until it is taken out again. */
export async function lockPhone(page: Page, seconds: number): Promise<void> {
  const show = (state: DocumentVisibilityState) =>
    page.evaluate((visibilityState) => {
      Object.defineProperty(document, 'visibilityState', { value: visibilityState, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
      return Date.now();
    }, state);
  await page.clock.setSystemTime((await show('hidden')) + seconds * 1000);
  await show('visible');
}
