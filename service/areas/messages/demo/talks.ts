/*
 * Holds the talks of the demo community as plain data, one list of lines for each conversation.
 * The times are counted back from the moment of the call, so the talks look recent whenever they
 * are seeded. Seeding reads each list from top to bottom and takes more from it than the words:
 * whoever speaks becomes a member, the first line dates the conversation, and a person's last line
 * sets how far they have read. Adding, moving or removing a line can therefore change unread
 * counts and the targets of answers.
 */
import { daysAgo } from '../../../clock';

/**
 * What a line can have besides its words; without it the line is a plain text message. People are
 * named by username, as in the line itself, and seeding turns the names into ids. Give a line one
 * of photo, voiceNote, pdf and exercise, since a message has a single kind.
 */
interface More {
  /**
   * The bare name, without folder or ending: "pool-lane" stands for photos/pool-lane.jpg. The file
   * must exist, because its size is read while seeding.
   */
  photo?: string;
  /**
   * A closed list, because each recording needs its length and waveform in messages/about.json. A
   * new one has to be added there, here and in the parameter of demoFile.voiceNote.
   */
  voiceNote?: 'mia-river-run' | 'ben-knees' | 'coach-tempo';
  /**
   * Also a bare name, but in the messages folder. Two talks send "six-weeks-to-10-km"; each
   * message has its own attachment, and both lead to the same file.
   */
  pdf?: string;
  /**
   * Must match a seeded exercise in both owner and name. The owner need not take part in the talk:
   * Ana sends Ben an Overhead Press that belongs to Yuki.
   */
  exercise?: { owner: string; name: string };
  /** How many lines before this one the answered one is. */
  answers?: number;
  /** Who thinks what of it. */
  reactions?: Record<string, string>;
  /**
   * The body is the text after the change; the earlier wording is kept nowhere. Seeding only moves
   * updatedAt to 40 seconds after the line.
   */
  edited?: true;
  /**
   * The message is still stored, with a time of deletion 40 seconds after it was sent. It
   * therefore counts as a line when an answer counts back, and its time can still set its sender's
   * read mark.
   */
  deleted?: true;
}

/**
 * The time must be one that Date.parse understands, since seeding reckons the moment of a change
 * from it. The body is an empty string where a file speaks for itself or the message was deleted.
 */
export type Line = [by: string, at: string, body: string, more?: More];

/**
 * For lines of the last hour, which a day and a clock time could put in the future, depending on
 * when the demo is seeded. A larger number is further back, so 34 has to stand before 33 to keep
 * the talk in order. Ana's last line to Mia is three days old, which leaves both of these unread
 * for her.
 */
const minutesAgo = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString();

/** What comes after a person's own last line is unread. */
export const demoTalks = (): Line[][] => [
  [
    ['ben', daysAgo(12, '18:52'), '', { voiceNote: 'ben-knees', reactions: { ana: '😂' } }],
    ['ana', daysAgo(12, '19:03'), 'Barely is a pace.', { answers: 1 }],
    ['ana', daysAgo(12, '19:04'), 'Twelve though! In March you took a taxi home from eight.'],
    ['ben', daysAgo(12, '19:10'), 'It was raining.'],
    ['ben', daysAgo(8, '12:31'), 'Lunch of champions', { photo: 'rice-vegetables', reactions: { ana: '👀' } }],
    ['ana', daysAgo(8, '12:44'), 'Where is the rest of it?'],
    ['ben', daysAgo(8, '12:45'), 'That was the photo before the second plate.', { reactions: { ana: '💪' } }],
    [
      'ana',
      daysAgo(6, '17:20'),
      'This one, for your shoulders.',
      { exercise: { owner: 'yuki', name: 'Overhead Press' } },
    ],
    ['ben', daysAgo(6, '17:38'), '', { deleted: true }],
    ['ben', daysAgo(6, '17:39'), 'Tried it. My shoulders send their regards.', { edited: true }],
    ['ana', daysAgo(3, '18:04'), 'Long run on Sunday? I take the river, you take the canal, we both start at nine.'],
    ['ben', daysAgo(3, '19:26'), 'If we both stop for coffee, yes.', { reactions: { ana: '❤️' } }],
    ['ana', daysAgo(3, '19:30'), 'Always.'],
    ['ben', daysAgo(1, '20:11'), 'What pace do you have in mind?'],
    ['ben', daysAgo(1, '20:12'), 'Asking for my knees.'],
  ],
  [
    ['ben', daysAgo(20, '07:40'), 'Morning. Be honest: can I run 10 km by summer?'],
    [
      'coach',
      daysAgo(20, '08:15'),
      'Yes. Three times a week, and slower than you think.',
      { reactions: { ben: '👀' } },
    ],
    ['coach', daysAgo(20, '08:16'), '', { pdf: 'six-weeks-to-10-km' }],
    ['ben', daysAgo(20, '12:02'), 'It has rest days! I like it already.'],
    ['ben', daysAgo(13, '21:15'), 'Week one done. The shoes live by the door now.', { photo: 'running-shoes-door' }],
    ['coach', daysAgo(13, '21:40'), 'Half the battle.', { answers: 1, reactions: { ben: '🔥' } }],
    ['coach', daysAgo(9, '09:05'), 'Add this on gym days.', { exercise: { owner: 'ines', name: 'Kettlebell Swing' } }],
    ['ben', daysAgo(9, '09:30'), 'In front of people?'],
    ['coach', daysAgo(9, '09:31'), 'They are busy with their own.', { reactions: { ben: '😂' } }],
    ['ben', daysAgo(4, '07:41'), '', { deleted: true }],
    ['ben', daysAgo(4, '07:45'), 'Bench felt heavy today. Same weight next week?'],
    ['coach', daysAgo(2, '08:30'), 'Keep the weight and add a set. Sleep first, though.', { edited: true }],
  ],
  [
    ['ana', daysAgo(16, '13:10'), 'I signed up for the Harbour 10K. Please be calm about it.'],
    ['coach', daysAgo(16, '13:42'), 'I am very calm. Here is the plan.', { answers: 1 }],
    ['coach', daysAgo(16, '13:43'), '', { pdf: 'six-weeks-to-10-km', reactions: { ana: '❤️' } }],
    ['ana', daysAgo(16, '13:50'), "You had that ready, didn't you?"],
    ['coach', daysAgo(16, '13:51'), 'Since January.', { reactions: { ana: '😂' } }],
    ['ana', daysAgo(7, '19:12'), 'Hills done. All six.', { photo: 'hill-road-rain', reactions: { coach: '💪' } }],
    ['coach', daysAgo(6, '08:05'), '', { voiceNote: 'coach-tempo' }],
    ['ana', daysAgo(6, '08:30'), 'One repeat less? Who are you?', { answers: 1 }],
    ['coach', daysAgo(5, '16:20'), 'How are the legs after the hill session?'],
    ['ana', daysAgo(1, '12:02'), 'Fine again! Ready for the next one.'],
  ],
  [
    ['mia', daysAgo(10, '06:24'), '', { voiceNote: 'mia-river-run' }],
    ['ana', daysAgo(10, '06:26'), 'Left path. Two minutes.'],
    ['ana', daysAgo(10, '07:31'), 'Worth every wet sock.', { photo: 'lake-path-dawn', reactions: { mia: '❤️' } }],
    ['mia', daysAgo(10, '07:40'), 'Next time you bring the coffee.'],
    ['ana', daysAgo(10, '07:41'), 'Deal.'],
    ['mia', daysAgo(4, '20:15'), 'Pool tomorrow instead? My calves wrote me a letter.', { photo: 'pool-lane' }],
    ['ana', daysAgo(4, '20:31'), 'I float like a dumbbell. But yes.', { reactions: { mia: '😂' } }],
    ['mia', daysAgo(4, '20:32'), 'Then warm up with this one.', { exercise: { owner: 'mia', name: 'Plank' } }],
    ['ana', daysAgo(3, '08:12'), 'I swam 600 m and only apologised to two people.', { reactions: { mia: '🔥' } }],
    ['mia', minutesAgo(34), 'River loop before work tomorrow?'],
    ['mia', minutesAgo(33), 'I have coffee. What do you say?'],
  ],
  [
    ['kofi', daysAgo(5, '17:02'), 'Is the lake loop five miles or does it only feel like five miles?'],
    ['ana', daysAgo(5, '17:20'), 'Four and a half. The rest is wind.', { reactions: { kofi: '😂' } }],
    ['kofi', daysAgo(2, '09:48'), 'Found your gloves. They were in my hood the whole time.'],
    ['ana', daysAgo(2, '10:05'), 'I was wondering why you ran so warm.'],
  ],
  [
    ['ana', daysAgo(9, '21:30'), 'How is Kyoto?'],
    ['yuki', daysAgo(8, '00:12'), 'Quiet, and full of stairs.', { photo: 'forest-trail', reactions: { ana: '❤️' } }],
    ['ana', daysAgo(8, '07:10'), "I'm packing my shoes."],
    ['yuki', daysAgo(8, '07:55'), 'The guest room has a view of the hill. Bring the good ones.'],
    ['ana', daysAgo(8, '08:02'), 'Looking at flights. Only looking.'],
  ],
  [
    ['noah', daysAgo(11, '18:20'), 'Rack is free at seven if you can still lift your phone.'],
    ['ben', daysAgo(11, '18:26'), 'Typing this with my nose.', { reactions: { noah: '😂' } }],
    ['ben', daysAgo(5, '19:44'), 'Look who bought chalk.', { photo: 'gym-corner-chalk', reactions: { noah: '🔥' } }],
    ['noah', daysAgo(5, '19:50'), 'Now you also have to pick something up.', { answers: 1 }],
  ],
  [
    ['emil', daysAgo(7, '10:11'), 'Fourth floor with shopping, without stopping. I thought you should know.'],
    ['coach', daysAgo(7, '10:30'), 'Emil! That is the best message of my week.', { reactions: { emil: '❤️' } }],
    ['emil', daysAgo(1, '16:05'), 'What comes after the fourth floor?'],
  ],
];
