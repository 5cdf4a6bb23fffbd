/** @jest-environment node */
import { readdirSync, readFileSync } from 'node:fs';
import { join, sep } from 'node:path';

import { TUTORIAL_SLIDES } from '../tour/slides';
import { SYNC_GUIDES } from './deviceGuides';
import { FAQ_SECTIONS } from './faq';

/**
 * Two levels above this folder: the whole of src.
 */
const ROOT = join(__dirname, '../..');
/**
 * The help's own texts are left out of the search, or each name would be found right where it is
 * used. readdirSync gives paths with the platform's separator, so these get it too.
 */
const TEXTS = ['help/faq.ts', 'help/deviceGuides.ts', 'tour/slides.ts'].map((path) => path.replace('/', sep));
/** Its screen puts it together. */
const UNFINDABLE = ['Sync from Health Connect'];
const source = readdirSync(ROOT, { recursive: true, encoding: 'utf8' })
  .filter((path) => /\.tsx?$/.test(path) && !path.includes('.test.') && !TEXTS.some((text) => path.endsWith(text)))
  .map((path) => readFileSync(join(ROOT, path), 'utf8'))
  .join('\n');

/**
 * As one string, the texts can be searched at any depth with one pattern.
 */
const help = JSON.stringify([FAQ_SECTIONS, SYNC_GUIDES, TUTORIAL_SLIDES]);
const quoted = [...help.matchAll(/“(.+?)”/g)].map(([, name]) => name!);
/**
 * Capitalized words, also joined by &: "Health & Devices" is one place, and a lower-case word or a
 * full stop ends it.
 */
const WORDS = '[A-Z]\\w*(?: (?:&|[A-Z]\\w*))*';
/**
 * All groups are non-capturing, and the first entry of a match is the whole path.
 */
const paths = [...help.matchAll(new RegExp(`(?:Profile|Running|Strength|Nutrition|My Progress)(?: → ${WORDS})+`, 'g'))];
const places = paths.flatMap(([path]) => path.split(' → '));

/**
 * The Set gives each name one test, however often the help uses it.
 */
const names = [...new Set([...quoted, ...places])].filter((name) => !UNFINDABLE.includes(name));

test.each(names)('the help names "%s" as the app does', (name) => expect(source.includes(name)).toBe(true));
