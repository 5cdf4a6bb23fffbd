/*
 * Picks a scripted answer to one or several messages in a row. The kind of a message is looked up
 * first, then its text goes through an ordered list of patterns, and general answers serve when
 * neither has a match. From the choices found, those said recently are left out and a random
 * number decides among the rest. Nothing is remembered here: the caller passes in what was said
 * and keeps the list up to date.
 */
import type { MessageInnerPayload } from '../../../../src/messaging/messages/records';

export type Heard = Pick<MessageInnerPayload, 'kind' | 'body'>;

export interface Answer {
  body?: string;
  /** What she sends in place of words. */
  file?: 'voice note' | 'photo';
  /** What she thinks of the message that she answers. */
  emoji?: string;
  /** Which of the heard messages she answers. */
  to: number;
}

/**
 * A bare string is short for an answer with just a body. Order matters, as many messages fit
 * several patterns: "What time tomorrow?" also fits the one for question marks, which therefore
 * stands near the end.
 */
type Rule = [hears: RegExp, says: (string | Omit<Answer, 'to'>)[]];

/** The first that fits counts. */
const rules: Rule[] = [
  [
    /\b(bot|robot|ai|real person|are you real|human)\b/i,
    ["I'm part of the demo and live in this service. My pace is excellent, though."],
  ],
  [/\b(photo|picture|pic|show me)\b/i, [{ file: 'photo', body: 'From this morning.' }]],
  [/\bwhere (are|r) (you|u)\b|\bwhere (do|shall|should) we meet\b/i, [{ file: 'voice note' }]],
  [
    /\b(how are you|how's it going|how is it going|what's up|you ok)\b/i,
    ['Good! My legs are a little offended. You?', 'Hungry and happy. And you?', 'Better since the pool. How are you?'],
  ],
  [
    /\b(when|what time)\b/i,
    ['Half past six, at the boat house?', 'Seven. Six thirty if you bring rolls.', 'Early. Before the geese wake up.'],
  ],
  [
    /\b(thanks|thank you|thx|cheers)\b/i,
    [
      { body: 'Any time.', emoji: '❤️' },
      "You'd do the same. Slower, but you would.",
      'Buy me a coffee and we are even.',
    ],
  ],
  [/\b(bye|good night|goodnight|see you|see ya)\b/i, ['Sleep well! Shoes by the door.', 'See you at the bridge!']],
  [
    /\b(tired|sore|hurts?|pain|injur\w*|sick|knees?|calf|calves)\b/i,
    ['Then easy today. The river will wait.', 'Oh no. Feet up, long shower, and tomorrow we look again.'],
  ],
  [
    /\b(rain\w*|snow\w*|cold|windy?|storm)\b/i,
    ['Rain only counts above the knee.', 'We have jackets. And excuses. Your choice.'],
  ],
  [/\b(coffee|espresso|tea)\b/i, ['Already holding it.', 'Black, and more than one.', 'You had me at coffee.']],
  [
    /\b(eat\w*|food|lunch|dinner|breakfast|pasta|pancakes?|porridge|pizza|hungry|protein|rolls?)\b/i,
    ['Pancakes. The answer is always pancakes.', 'I had porridge at six and again at nine.', 'Save me a plate?'],
  ],
  [
    /\b(swim\w*|pool)\b/i,
    ['Lane three, the slow one. We can talk there.', 'Yes! My calves will write you a thank-you note.'],
  ],
  [
    /\b(gym|squats?|bench|deadlifts?|lift\w*|planks?|push-?ups?|pull-?ups?|workout|sets?|reps?)\b/i,
    [{ body: 'Strong. I would have stopped at the warm-up.', emoji: '💪' }, 'How many? And how many really?'],
  ],
  [
    /\b(run\w*|ran|jog\w*|km|kilomet\w*|miles?|pace|marathon|10k|5k|river|loop|track|hills?|intervals?)\b/i,
    [
      "I'm in. You set the pace, I complain.",
      { body: 'Look at you!', emoji: '🔥' },
      'River loop, slow enough to talk?',
      'Count me in. Left path, the right one is still under water.',
    ],
  ],
  [
    /^\W*(yes|yep|yeah|yup|sure|ok|okay|deal|of course|i'm in|sounds good|perfect|great)\b/i,
    ["Good! I'll wait at the bridge.", 'Perfect. I bring the coffee, you bring your legs.', 'Deal.'],
  ],
  [
    /^\W*(no|nope|nah|sorry|can't|i can't|not today)\b/i,
    ["Next time, then. I'll bring rolls, that makes it harder.", 'All right. I wave at the river for you.'],
  ],
  [
    /\b(hi|hey|hello|morning|good evening|hiya)\b/i,
    ['Hey you!', 'Hi! Shoes on already?', 'Hello! Back from the pool, still half fish.'],
  ],
  [/\b(haha\w*|lol|funny)\b|😂/i, [{ emoji: '😂' }, "I'm serious!"]],
  [
    /\?/,
    [
      'Let me think about that for a kilometre.',
      'Probably yes. Ask me again after coffee.',
      'Good question. What would coach say?',
    ],
  ],
  [/^[^\p{L}\p{N}]+$/u, [{ emoji: '❤️' }]],
];

/**
 * Kept apart from the rules, so that `choicesFor` can report that nothing fits and `answerTo` can
 * look at an earlier message instead.
 */
const otherwise: Rule[1] = [
  'Tell me the rest on the run.',
  'Ha! I like that.',
  'Noted. And now: shoes on.',
  'Really? Go on.',
];

/**
 * Goes before the rules, so the words under a photo don't count. A kind without an entry, such as
 * text, falls through to them.
 */
const ofKind = new Map<string, Rule[1]>([
  [
    'image',
    [
      { body: 'Oh, that is beautiful. Where was that?', emoji: '❤️' },
      { body: 'That one goes on my wall.', emoji: '🔥' },
      { emoji: '❤️' },
    ],
  ],
  ['voice', [{ file: 'voice note' }, 'Listened to it twice. You sound out of breath!', 'I could hear you smile.']],
]);

/**
 * Undefined means that neither kind nor text has a match. The patterns carry no `g` flag, so
 * `test` keeps no position between calls and they can be shared.
 */
const choicesFor = ({ body, kind }: Heard): Rule[1] | undefined =>
  ofKind.get(kind) ?? rules.find(([hears]) => hears.test(body))?.[1];

/** What Mia says to one or several messages in a row. `said` is what she said before: she repeats nothing soon. */
export function answerTo(heard: readonly Heard[], said: readonly string[], random: () => number): Answer {
  // The last one that she has something to say about.
  const to = Math.max(
    heard.findLastIndex((one) => choicesFor(one) !== undefined),
    0,
  );
  // `heard` must hold at least one message. With none, `to` is still 0 and reading the missing
  // entry throws.
  const choices = choicesFor(heard[to]!) ?? otherwise;
  const answers = choices.map((one) => (typeof one === 'string' ? { body: one } : one));
  // An answer is recognised by its body, else its file, else its emoji. The caller has to remember
  // it by the same order, or repeats go unnoticed.
  const isNew = ({ body, emoji, file }: Omit<Answer, 'to'>) => !said.includes(body ?? file ?? emoji ?? '');
  const fresh = answers.filter(isNew);
  // When everything has been said, all choices are open again; a rule with one choice would
  // otherwise fall silent the second time. `random` must stay below 1: with three left, 0.5 gives
  // index 1, while 1 would point past the end.
  const left = fresh.length > 0 ? fresh : answers;
  return { ...left[Math.floor(random() * left.length)]!, to };
}
