/*
 * Fills the notes table for the demo people. `seedNotes` goes through the list once, finds each
 * owner by name and turns the number of days into a time, so the people have to be in the data
 * before it runs. Each note counts as last changed when it was created.
 */
import { daysAgo } from '../../clock';
import type { Data } from '../../data';
import { personNamed } from '../people/records';
import { notes } from './records';

/**
 * Taken apart by position in `seedNotes`. Colour, title and content are all strings, so the
 * compiler doesn't notice when two of them are swapped.
 */
type DemoNote = [owner: string, daysAgo: number, color: string, title: string, content: string];

/**
 * Ana's youngest note has no title, and routes.test.ts expects just that one right after the notes
 * it adds.
 */
const DEMO_NOTES: DemoNote[] = [
  [
    'ana',
    41,
    '#383B42',
    'Gym locker',
    'Third row, the one that sticks. Pull up, then left.\nLock: ask Kofi, he has the spare key.',
  ],
  [
    'ana',
    19,
    '#2F5A7A',
    'Squat cues',
    'Feet a bit wider than I think.\nBreathe in at the top, not on the way down.\nKnees follow the toes.\nLook at the clock, not at the mirror.',
  ],
  [
    'ana',
    6,
    '#2E4F8F',
    'Harbour 10K',
    'Start at 9:30, pick up the number before 9.\nShoes: the white ones.\nFirst 2 km slower than feels right!\nGel? No. Not after last time.',
  ],
  ['ana', 1, '#223D70', '', 'Ask Martin about the calf. It is only the left one, and only after hills.'],
  [
    'ben',
    12,
    '#3A4A6F',
    'Why I do this',
    'Carry both kids up the stairs.\nNot be the one who waits at the top of the hill.',
  ],
  [
    'coach',
    33,
    '#2E4F8F',
    'Tuesday group',
    'Cones, whistle, spare gloves.\n6 x 600 with a jog back. Mia sets the pace, Kofi keeps the back together.',
  ],
  [
    'coach',
    8,
    '#2F5A7A',
    'Ana',
    'Holds back in the first half now. Good.\nNext: strides after the easy runs, four of them.\nWatch the left calf.',
  ],
  ['coach', 3, '#383B42', 'Books for the train', 'The one about breathing.\nThe one that Rosa would not stop quoting.'],
];

export function seedNotes(data: Data): void {
  for (const [owner, days, color, title, content] of DEMO_NOTES) {
    const createdAt = daysAgo(days, '21:10');
    const personId = personNamed(data, owner).id;
    data.table(notes).insert({ personId, title, content, color, createdAt, updatedAt: createdAt });
  }
}
