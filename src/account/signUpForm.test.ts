/*
 * Pins down the rules of the sign-up form as tables of input and expected answer: the username,
 * the password pair, the strength rating and the first step. The tables check messages and
 * acceptance side by side, because an empty field has no message and still keeps the form from
 * being completed.
 */
import { passwordStrength } from './passwordStrength';
import { canCompleteSignUp, canStartSignUp, EMPTY_SIGN_UP_FORM, signUpMessages } from './signUpForm';

const underscoreAtEnd = 'Username cannot start or end with an underscore.';
const wrongCharacter = 'Use lowercase letters, numbers, and underscores.';

// ' Fit_Run ' passes because spaces at the ends and capitals are evened out first, while a space
// inside is refused. 'f-t' breaks two rules and gets the message about its length, so that one is
// checked first.
it.each([
  ['', '', false],
  ['fit', 'Username must be at least 4 characters.', false],
  ['f-t', 'Username must be at least 4 characters.', false],
  ['fit_run', '', true],
  [' Fit_Run ', '', true],
  ['fit-run', wrongCharacter, false],
  ['fit run', wrongCharacter, false],
  ['läufer', wrongCharacter, false],
  ['_fitrun', underscoreAtEnd, false],
  ['fitrun_', underscoreAtEnd, false],
  ['fit__run', 'Username cannot contain consecutive underscores.', false],
])('the username "%s"', (username, message, accepted) => {
  // Both passwords are good, so the username alone decides whether the form is accepted.
  const form = { ...EMPTY_SIGN_UP_FORM, username, password: 'longenough', confirmation: 'longenough' };
  expect(signUpMessages(form).username).toBe(message);
  expect(canCompleteSignUp(form)).toBe(accepted);
});

// Seven characters fail and eight pass. With '12345678' and nothing repeated there is no message
// yet, but no acceptance either. The comparison minds capitals.
it.each([
  ['', '', '', '', false],
  ['1234567', '1234567', 'Password should be at least 8 characters.', '', false],
  ['12345678', '', '', '', false],
  ['Longenough', 'longenough', '', 'Passwords do not match.', false],
  ['12345678', '12345678', '', '', true],
])('the passwords "%s" and "%s"', (password, confirmation, message, mismatch, accepted) => {
  const form = { ...EMPTY_SIGN_UP_FORM, username: 'fit_run', password, confirmation };
  expect(signUpMessages(form)).toEqual({ username: '', password: message, confirmation: mismatch });
  expect(canCompleteSignUp(form)).toBe(accepted);
});

// 'A1!defg' shows that variety doesn't make up for a missing eighth character. Label and ratio are
// both needed: 'Too short' and 'Weak' share 0.2, and 'Strong' covers 0.8 as well as 1.
it.each([
  ['', '', 0],
  ['abcdefg', 'Too short', 0.2],
  ['A1!defg', 'Too short', 0.2],
  ['abcdefgh', 'Weak', 0.2],
  ['ABCDEFGH', 'Weak', 0.2],
  ['abcdefghijkl', 'Okay', 0.4],
  ['abcdefgé', 'Okay', 0.4],
  ['Abcdefg1', 'Good', 0.6],
  ['Abcdefg1!x', 'Strong', 0.8],
  ['Abcdefg1!xyz', 'Strong', 1],
])('rates "%s" as "%s"', (password, label, ratio) =>
  expect(passwordStrength(password)).toMatchObject({ label, ratio }),
);

// Neither the address nor the terms are enough alone. 'a@b' will do, as only the @ is looked for.
it('starts with an address and accepted terms only', () => {
  const cases: [string, boolean][] = [
    ['a@b', false],
    ['a@b', true],
    ['ab', true],
  ];
  expect(
    cases.map(([email, termsAccepted]) => canStartSignUp({ ...EMPTY_SIGN_UP_FORM, email, termsAccepted })),
  ).toEqual([false, true, false]);
});
