/*
 * Holds the written part of the demo feed: captions, photos, films, achievements and the comments
 * under them, as plain data with nothing computed but the ages. The import is of a type alone, so
 * this list loads nothing from posts when it runs, and its shape is checked when it is compiled.
 * Ages are relative, which keeps the feed looking recent whenever the demo is filled. An entry
 * either has a caption, with a photo or a film at most, or an achievement without a caption.
 */
import type { DemoTextPost } from './posts';

/**
 * Gives hours, because hoursAgo counts in hours: days(4) is 96, and days(6.3) is about 151.2,
 * which is six days and a little over seven hours. The fractions move posts to different times of
 * day, so that they don't all seem to be written at the same hour. A day is a flat 24 hours here,
 * whatever the clock does in spring and autumn.
 */
const days = (count: number) => count * 24;

/**
 * A comment is a tuple of who writes, the text, and then any replies to it, each again a pair of
 * who and text. Replies have no replies of their own, so a longer exchange stands side by side
 * under the first comment, as in the one about the plan. The entries are not strictly sorted by
 * age: 96 and 120 hours come before about 57.6, so order has to come from hoursAgo and not from
 * the place in the list. The feed's tests look for a promotion, a new level and text posts, so
 * keep some of each.
 */
export const DEMO_TEXT_POSTS: DemoTextPost[] = [
  {
    by: 'kofi',
    hoursAgo: 3,
    caption: 'Lake loop on Sunday, anybody? Slow. As in: talking the whole way.',
    comments: [
      ['ana', 'In. If we are back before the pancakes run out.', ['kofi', 'That is the only pace I know.']],
      ['yuki', 'I will run here at the same time and wave.'],
    ],
  },
  {
    by: 'leila',
    hoursAgo: 9,
    caption: 'Legs day means two lunches.',
    photos: ['rice-vegetables'],
    comments: [['ana', 'What is the white stuff?', ['leila', 'Rice. Ana. It is rice.']]],
  },
  { by: 'ana', hoursAgo: days(4), achievement: { type: 'level_up', level: 14 }, comments: [['kofi', 'Fourteen!']] },
  { by: 'kofi', hoursAgo: days(5), achievement: { type: 'promotion', tier: 'ridge' } },
  {
    by: 'coach',
    hoursAgo: days(2.4),
    caption: "Easy runs are easy. If you can't complain out loud, slow down.",
    comments: [
      ['kofi', 'I can always complain out loud.', ['coach', 'I have noticed.']],
      ['ben', 'What if all of my runs are complaining?'],
      ['ana', 'Is this about me? @coach', ['coach', 'It is about everybody. But yes.']],
    ],
  },
  {
    by: 'mia',
    hoursAgo: days(6.3),
    caption: 'A minute of this after every run. Excuses go below.',
    film: 'plank',
    comments: [
      ['sara', 'I had a very heavy breakfast.'],
      ['kofi', 'My floor is too far down.'],
      ['ana', 'The dog sat on me. I have no dog.'],
    ],
  },
  {
    by: 'ana',
    hoursAgo: days(8.1),
    caption: 'Signed up for the Harbour 10K. Now that I have said it, it counts.',
    comments: [
      ['coach', 'We will make a plan.', ['ana', 'You have made three already.'], ['coach', 'We will follow a plan.']],
      ['mia', 'I am there too! See you at the start.'],
      ['ben', 'I will hold your jacket.'],
    ],
  },
  {
    by: 'ben',
    hoursAgo: days(9.2),
    caption: 'New best on the bench. @noah counted, so it may even be true.',
    film: 'bench-press',
    comments: [['noah', 'Eight. I counted eight.', ['ben', 'There were nine.'], ['noah', 'One was an idea of a rep.']]],
  },
  {
    by: 'yuki',
    hoursAgo: days(10.5),
    caption: 'Lost a bet with @mia. There will be a run at 6 in the morning.',
    comments: [['mia', 'There will be photos.']],
  },
  { by: 'mia', hoursAgo: days(12), achievement: { type: 'promotion', tier: 'summit' } },
  { by: 'noah', hoursAgo: days(12.6), caption: 'My favourite corner.', photos: ['gym-corner-chalk'] },
  { by: 'mia', hoursAgo: days(15.4), caption: 'Pool today. My legs had asked nicely.', photos: ['pool-lane'] },
  {
    by: 'leila',
    hoursAgo: days(16.7),
    caption: 'The room is 4 metres long. I turned round eleven times.',
    film: 'walking-lunge',
    comments: [
      ['rosa', 'Knee over the toes. Beautiful.'],
      ['ana', 'Your neighbours must love you.'],
    ],
  },
  {
    by: 'kofi',
    hoursAgo: days(18.3),
    caption: 'Ana says that nobody needs arms for running.',
    film: 'biceps-curl',
    comments: [['ana', 'I said nobody needs THESE arms for running.', ['kofi', 'I need them for the photos.']]],
  },
  { by: 'ben', hoursAgo: days(19), achievement: { type: 'level_up', level: 6 }, comments: [['noah', 'Look at you.']] },
  {
    by: 'ines',
    hoursAgo: days(20.2),
    caption: 'Ten minutes of stretching. The plant did better than me.',
    photos: ['yoga-mat-window'],
    comments: [['sara', 'It has had more practice.']],
  },
  {
    by: 'coach',
    hoursAgo: days(22.6),
    caption: 'Elbows stay where they are. Everything else is theatre.',
    film: 'triceps-pushdown',
  },
  {
    by: 'yuki',
    hoursAgo: days(24.1),
    caption: 'My warm-up when it is cold. After forty of these the jacket comes off.',
    film: 'jumping-jack',
    comments: [['kofi', 'After ten of these I come off.']],
  },
  { by: 'yuki', hoursAgo: days(26), achievement: { type: 'promotion', tier: 'ridge' } },
  {
    by: 'ana',
    hoursAgo: days(27.3),
    caption: 'Twelve days of push-ups. I can feel muscles that I have no names for.',
    film: 'push-up',
    comments: [['coach', 'Serratus.', ['ana', 'Bless you.']]],
  },
  { by: 'rosa', hoursAgo: days(29.5), caption: 'Slow down, up quick. Then tea.', film: 'deadlift' },
  { by: 'coach', hoursAgo: days(31), achievement: { type: 'level_up', level: 31 } },
  {
    by: 'tomas',
    hoursAgo: days(33.2),
    caption: 'One more than last month. At this rate I will be done in 2060.',
    film: 'pull-up',
    comments: [['noah', 'Done with what?', ['tomas', 'You know. Pull-ups.']]],
  },
  {
    by: 'emil',
    hoursAgo: days(35.4),
    caption: 'My grandson asked whether I am training for something. Yes. The stairs.',
    comments: [
      ['coach', 'The best answer I have heard all year.'],
      ['jonas', 'Which floor?', ['emil', 'Fourth. With shopping.']],
    ],
  },
  { by: 'sara', hoursAgo: days(38.1), caption: 'Twenty seconds of plank today. Tomorrow thirty. Or twenty.' },
  {
    by: 'leila',
    hoursAgo: days(40.2),
    caption: 'Does anybody else count in a different language when it gets heavy?',
    comments: [
      ['ines', 'I stop counting in all of them.'],
      ['ana', 'Portuguese for the last two. Always.'],
    ],
  },
];
