/*
 * Checks that cutting a caption at its limit leaves no broken emoji.
 */
import { cutCaption, LONGEST_CAPTION } from './caption';

it.each([
  ['a letter', 'a'],
  ['a letter with an accent', 'e\u0301'],
  ['a face', '😀'],
  ['a heart with its variant', '❤️'],
  ['a runner with a skin tone', '🏃🏽‍♀️'],
  ['a family', '👨‍👩‍👧‍👦'],
  ['a flag', '🇳🇱'],
  ['a flag made of tags', '🏴󠁧󠁢󠁳󠁣󠁴󠁿'],
  ['a key', '5️⃣'],
])('cuts a caption before or after %s, never within it', (_, character) => {
  // `room` is how many code units of the first character fit below the limit; only its full length
  // keeps it.
  for (let room = 0; room <= character.length; room += 1) {
    const start = '.'.repeat(LONGEST_CAPTION - room);
    const whole = room === character.length ? character : '';
    expect(cutCaption(start + character + character)).toBe(start + whole);
  }
});

it('leaves a flag whole that follows others', () => {
  const flags = '🇳🇱'.repeat(LONGEST_CAPTION / 4);
  expect(cutCaption(`${flags}🇧🇪`)).toBe(flags);
  // Two dots and 125 flags make 502 units, so the last flag straddles 500 and goes.
  expect(cutCaption(`..${flags}`)).toBe(`..${flags.slice(4)}`);
});
