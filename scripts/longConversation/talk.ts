// What two people who train together write to each other, as long as anybody wants.
import { demoFile } from '../../service/areas/messages/demo/files';
import type { PlainAttachment } from '../../service/areas/messages/records';

/**
 * Each key is the word in braces in a line or caption. A blank without an entry here would make
 * `one` throw as soon as its line is drawn.
 */
const blanks: Record<string, string[]> = {
  day: ['tomorrow', 'on Monday', 'on Tuesday', 'on Thursday', 'on Saturday', 'on Sunday', 'after work', 'before work'],
  place: ['along the river', 'at the track', 'in the park', 'around the lake', 'at the gym', 'up the hill road'],
  distance: ['5 km', '8 km', '10 km', '12 km', '15 km', 'ten miles', 'a half marathon'],
  move: ['squats', 'deadlifts', 'pull-ups', 'lunges', 'rows', 'the bench', 'intervals', 'the tempo run'],
  food: ['porridge', 'pasta', 'rice and vegetables', 'pancakes', 'two bananas', 'leftover pizza'],
  part: ['My legs', 'My calves', 'My back', 'My shoulders', 'My knees'],
  time: ['6:30', '7', 'quarter past seven', 'half past five', 'noon'],
};

const lines = [
  'Are you in for {distance} {day}?',
  'Yes!',
  'Always.',
  'Ha, no.',
  'See you at {time}.',
  "Running late, start without me. I'll catch you {place}.",
  '{part} disagree.',
  '{part} are still thinking about {move}.',
  'Ate {food} before the run. Never again.',
  '{food} first, then we talk.',
  'How was it?',
  'Hard, but the good kind of hard.',
  "Slept five hours, did {distance} anyway. Don't tell the coach.",
  "The gym is packed. Let's do {move} {day}.",
  '🔥',
  '😂😂',
  '💪 well done',
  "New best over {distance}! I looked at the watch three times because I didn't believe it.",
  'Rain {day}. Still going?',
  'Rain is just free cooling.',
  'Did you see the plan for next week? Two easy runs, one long one {place}, and {move} in between. I think we can manage that if neither of us gets clever on the easy days.',
  'Same time, same place?',
  "Same time. But {place}, I can't look at that bridge any more.",
  'Who put {move} on a Friday?',
  "I did. You're welcome.",
  'Forgot my shoes at your place, can you bring them {day}?',
  "Sure, they're by the door.",
  'Heart rate was calm the whole way, even {place}. Something is working.',
  "Take it easy {day}, you've earned it.",
  'OK',
  "Do you have a minute {day}? I'd like you to film {move}, the last set always feels crooked and I can't see why.",
  'Coffee after?',
  'That was the question I was waiting for.',
];

const photos = [
  'lake-path-dawn',
  'forest-trail',
  'hill-road-rain',
  'running-shoes-door',
  'rice-vegetables',
  'track-lanes',
];
/**
 * Three of the six are empty, so about half of the photos come without a caption.
 */
const captions = ['', '', '', 'This morning {place}', 'Worth getting up for', 'Lunch.'];
const voiceNotes = ['mia-river-run', 'ben-knees', 'coach-tempo'] as const;
/**
 * These are looked up by their exact names among the service's exercises when the conversation is
 * filled.
 */
const exercises = ['Back Squat', 'Pull-up', 'Walking Lunge', 'Plank'];
const emojis = ['❤️', '😂', '🔥', '💪'];

export interface Said {
  /** Whether it comes from the one who wrote before. */
  goesOn: boolean;
  /**
   * The gap to the message before, in milliseconds. A time of day follows only when the caller
   * adds the gaps up.
   */
  afterMs: number;
  body: string;
  file?: PlainAttachment;
  /** By its name. */
  exercise?: string;
  /** How many messages before this one the answered one is. */
  answers?: number;
  /** What the other person thinks of it. */
  emoji?: string;
}

const MINUTE = 60_000;

/**
 * Yields without end, so the caller decides when to stop. All chance comes from `random`, which
 * must give numbers from 0 up to but not including 1. The same sequence gives the same talk, and
 * one more draw anywhere changes everything after it.
 */
export function* talk(random: () => number): Generator<Said, never> {
  const one = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)]!;
  // A blank may open the line: '{food} first, then we talk.' with 'pasta' becomes 'Pasta first,
  // then we talk.'
  const fill = (line: string) => {
    const text = line.replace(/\{(\w+)\}/g, (_, name: string) => one(blanks[name]!));
    return text.charAt(0).toUpperCase() + text.slice(1);
  };
  // Each file is described once, however often it is sent.
  const [pictures, notes, plan] = [
    photos.map(demoFile.photo),
    voiceNotes.map(demoFile.voiceNote),
    demoFile.pdf('six-weeks-to-10-km'),
  ];

  // One draw decides the kind, so the limits are running sums: 4% photos, 3% voice notes, 1.5%
  // exercises, 0.5% the plan, and 91% text.
  const content = (): Pick<Said, 'body' | 'file' | 'exercise' | 'answers'> => {
    const kind = random();
    if (kind < 0.04) return { body: fill(one(captions)), file: one(pictures) };
    if (kind < 0.07) return { body: '', file: one(notes) };
    if (kind < 0.085) return { body: '', exercise: one(exercises) };
    if (kind < 0.09) return { body: '', file: plan };
    // The same draw also picks the answers: above 0.93 means 7% of all messages, each a text. A
    // further draw of 0.5 gives 1 + 4, the fifth message back.
    return { body: fill(one(lines)), ...(kind > 0.93 && { answers: 1 + Math.floor(random() * 8) }) };
  };
  while (true) {
    // In 7% of cases a new talk begins after 6 to 36 hours; otherwise the gap is 6 seconds to
    // about 4 minutes. For 10,000 messages that makes some 700 breaks of 21 hours on average, or
    // more than 600 days.
    const isNextTalk = random() < 0.07;
    yield {
      goesOn: random() < 0.35,
      afterMs: isNextTalk ? (6 + random() * 30) * 60 * MINUTE : (0.1 + random() * 4) * MINUTE,
      ...content(),
      ...(random() < 0.06 && { emoji: one(emojis) }),
    };
  }
}
