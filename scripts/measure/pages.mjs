import { loadPage } from './load.mjs';
import { withService } from './withService.mjs';

const RUNS = 5;

const pages = [
  { name: 'Empty page', build: 'empty-page', path: '/', sign: { role: 'button', text: 'Ready' } },
  { name: 'Sign-in page', build: 'web', path: '/auth/login', sign: { role: 'button', text: 'Log in' } },
  { name: 'Landing page', build: 'web', path: '/', sign: { role: 'tab', text: 'Feed' } },
  // It waits for an answer of the service, which an empty page never asks: their times can't be compared.
  { name: 'First clip', build: 'web', path: '/', sign: { role: 'button', text: 'Like' }, hasNoRatio: true },
];

/** Loads the pages in turn, again and again, so that a busy moment of the machine meets all of them. */
export const measurePages = () =>
  withService({ build: 'web' }, (web) =>
    withService({ build: 'empty-page' }, async (emptyPage) => {
      const urls = { web, 'empty-page': emptyPage };
      const measured = pages.map((page) => ({ ...page, loads: [] }));
      for (let run = 0; run < RUNS; run++) {
        for (const { build, loads, path, sign } of measured) loads.push(await loadPage(urls[build] + path, sign));
      }
      return measured;
    }),
  );
