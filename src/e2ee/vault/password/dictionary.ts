// Large: loaded with the first password that is typed or suggested.
import { ZxcvbnFactory } from '@zxcvbn-ts/core';
import { adjacencyGraphs, dictionary } from '@zxcvbn-ts/language-common';

import { randomBytes } from '@/native/random';

/**
 * Five different words out of 7776, in the order drawn, give about 2.8 × 10^19 passwords.
 */
const WORD_COUNT = 7776;
const WORDS_IN_A_PASSWORD = 5;

/**
 * Built once as the module loads and shared by all checks, since the word lists are large.
 */
const estimator = new ZxcvbnFactory({ graphs: adjacencyGraphs, dictionary });

/** The estimator names what is wrong by keys. The first sentence that one of them stands for is shown. */
const SENTENCES: { warnings?: string[]; suggestion?: string; text: string }[] = [
  { warnings: ['userInputs'], text: 'Avoid your name, username, email, or Kavel.' },
  {
    warnings: ['topTen', 'topHundred', 'common', 'similarToCommon', 'wordByItself'],
    text: 'This password is too common. Add several unrelated words.',
  },
  {
    warnings: ['sequences'],
    suggestion: 'sequences',
    text: 'Avoid keyboard, alphabet, number, and year sequences.',
  },
  {
    warnings: ['simpleRepeat', 'extendedRepeat'],
    suggestion: 'repeated',
    text: 'Avoid repeated characters, words, or patterns.',
  },
  { warnings: ['dates'], text: 'Avoid dates and years that others could guess.' },
];

export function assessRecoveryPasswordWithDictionary(password: string, personalInputs: readonly string[]) {
  const { score, guesses, feedback } = estimator.check(password, [...personalInputs]);
  // The order of the list decides. With the warning "dates" and the suggestion "sequences", the
  // sentence about sequences is shown, because it stands earlier.
  const sentence = SENTENCES.find(
    ({ warnings, suggestion }) =>
      (feedback.warning && warnings?.includes(feedback.warning)) ||
      (suggestion && feedback.suggestions.includes(suggestion)),
  );
  // Also returned for a strong password, so the text alone doesn't mean a refusal.
  const otherwise = 'Add another unrelated word or make the password less predictable.';
  return { score, guesses, feedback: sentence?.text ?? otherwise };
}

/** Every index below `count` is as likely as the others. */
export function randomIndex(count: number): number {
  const values = 2 ** 32;
  if (!Number.isInteger(count) || count < 1 || count > values) {
    throw new Error('Recovery password dictionary is invalid.');
  }
  // The last values would make the first indexes likelier.
  const limit = values - (values % count);
  let value;
  // For 7776, 2^32 leaves a remainder of 2560, so the limit is 4294964736 and the 2560 values from
  // there on are drawn again. If `count` divides 2^32, nothing is.
  do {
    const bytes = randomBytes(4);
    // The offset matters if the bytes are a view into a larger buffer; without it the number could
    // be read from the wrong place.
    value = new DataView(bytes.buffer, bytes.byteOffset).getUint32(0);
    bytes.fill(0);
  } while (value >= limit);
  return value % count;
}

export function generateFiveWordRecoveryPassword(words: readonly string[] = dictionary['diceware-common']): string {
  // A list of another length would change how hard the password is to guess, so it is refused, not
  // used.
  if (words.length !== WORD_COUNT) throw new Error('Recovery password dictionary is unavailable.');
  const indexes = new Set<number>();
  // A set ignores an index it already holds, so the loop goes on until five differ. It also keeps
  // the order in which they were drawn.
  while (indexes.size < WORDS_IN_A_PASSWORD) indexes.add(randomIndex(words.length));
  return [...indexes].map((index) => words[index]).join(' ');
}
