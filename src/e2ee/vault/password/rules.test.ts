/*
 * Checks which recovery passwords are refused and with what sentence, how a password is
 * normalised, and how one is suggested. Most cases run the real estimator; where an exact score or
 * random number matters, a spy supplies it. The dictionary is imported as a namespace so that
 * `jest.spyOn` can replace its functions for the rules that call them.
 */
import * as dictionary from './dictionary';
import {
  assertStrongRecoveryPassword,
  assessRecoveryPassword,
  generateSuggestedRecoveryPassword,
  normalizeRecoveryPassphrase,
  recoveryPasswordPersonalInputs,
} from './rules';

// A spy left in place would go on giving its fixed score or random numbers to the tests after it.
afterEach(() => jest.restoreAllMocks());

const ANA = recoveryPasswordPersonalInputs({ username: 'ana', email: 'ana.lopez@kavel.test', firstName: 'Ana' });

// The limits are 8 and 256 characters, and the cases lie one outside each. Seven emoji take 14
// UTF-16 units, so counting with `length` would let them through. "1234567" is a sequence as well,
// but its length is reported first.
it.each([
  ['seven characters', '1234567', 'Use at least 8 characters for your recovery password.'],
  ['seven emoji of two units each', '🏃'.repeat(7), 'Use at least 8 characters for your recovery password.'],
  ['257 characters', 'x'.repeat(257), 'Use no more than 256 characters for your recovery password.'],
  ['no text', null, 'Recovery password is invalid.'],
  ['a name', 'ana.lopez', 'Avoid your name, username, email, or Kavel.'],
  ['a name of the app', 'KavelKavel', 'Avoid your name, username, email, or Kavel.'],
  ['a common one', 'password1', 'This password is too common. Add several unrelated words.'],
  ['a sequence', 'abcdefghijkl', 'Avoid keyboard, alphabet, number, and year sequences.'],
  ['a repetition', 'zzzzzzzzzzzz', 'Avoid repeated characters, words, or patterns.'],
  ['a date', '12.05.1987', 'Avoid dates and years that others could guess.'],
  ['a middling one', 'v7#qL2!x', 'Add another unrelated word or make the password less predictable.'],
])('refuses %s and says why', async (_name, password, feedback) => {
  // Assessing resolves with the reason while asserting rejects with it, and both must give the
  // same sentence.
  expect(await assessRecoveryPassword(password, ANA)).toMatchObject({ strong: false, feedback });
  await expect(assertStrongRecoveryPassword(password, ANA)).rejects.toThrow(feedback);
});

it('takes a strong password in the form in which it is typed everywhere', async () => {
  // The first letters are one character on some keyboards.
  expect(await assertStrongRecoveryPassword('ﬁnch quarry tumble oboe', ANA)).toBe('finch quarry tumble oboe');
  // One ligature character becomes two letters, so both ways of typing lead to the same key.
  expect(normalizeRecoveryPassphrase('ﬁ')).toBe('fi');
  expect(() => normalizeRecoveryPassphrase('')).toThrow('Recovery password is invalid.');
});

it('asks for more guesses than the best score does', async () => {
  const spy = jest.spyOn(dictionary, 'assessRecoveryPasswordWithDictionary');
  // The best score in zxcvbn is 4 and starts at about 10^10 guesses. One guess short of 10^12 must
  // still not count as strong.
  spy.mockReturnValue({ score: 4, guesses: 1e12 - 1, feedback: 'More.' });
  expect(await assessRecoveryPassword('long enough')).toMatchObject({ strong: false, feedback: 'More.' });
});

it('knows the words that belong to a person, each once', () => {
  // The username differs from "Kavel" only in case and is left out, as is "Bo" after "bo" from the
  // address. "L" doesn't appear alone, only within the full name, which is listed with and without
  // the space.
  expect(
    recoveryPasswordPersonalInputs({ username: 'kavel', email: ' bo@kavel.test ', firstName: 'Bo', lastName: 'L' }),
  ).toEqual(['Kavel', 'bo@kavel.test', 'bo', 'Bo L', 'BoL']);
  expect(recoveryPasswordPersonalInputs({})).toEqual(['Kavel']);
});

it('suggests five different words, and no password that is not strong', async () => {
  const words = (await generateSuggestedRecoveryPassword()).split(' ');
  expect(new Set(words).size).toBe(5);

  // Every suggestion now scores 3, so the generator has to give up with an error and not hand out
  // a weak password.
  jest
    .spyOn(dictionary, 'assessRecoveryPasswordWithDictionary')
    .mockReturnValue({ score: 3, guesses: 1, feedback: '' });
  await expect(generateSuggestedRecoveryPassword()).rejects.toThrow('Could not generate a strong password. Try again.');
  expect(() => dictionary.generateFiveWordRecoveryPassword(['one'])).toThrow('dictionary is unavailable');
});

it('draws again what would make some words likelier', () => {
  // 2^32 is no multiple of 7776: the values from 4294964736 on are left over.
  const draws = [4294964736, 4294967295, 7777];
  jest.spyOn(crypto, 'getRandomValues').mockImplementation((array) => {
    // `setUint32` writes the high byte first, just as `randomIndex` reads it.
    new DataView(array!.buffer).setUint32(0, draws.shift()!);
    return array;
  });
  expect(dictionary.randomIndex(7776)).toBe(1);
  // No index lies below zero, so this throws before anything is drawn; the list of draws is empty
  // by now.
  expect(() => dictionary.randomIndex(0)).toThrow('dictionary is invalid');
});
