/** @jest-environment node */
import { answerTo, type Heard } from './answers';

const text = (body: string): Heard => ({ kind: 'text', body });
/**
 * With random fixed at 0, the first choice that isn't in `said` is taken.
 */
const first = (heard: Heard[], said: string[] = []) => answerTo(heard, said, () => 0);

test.each([
  ['Hello!', 'Hey you!'],
  ['Thank you ❤️', 'Any time.'],
  ['What time tomorrow?', 'Half past six, at the boat house?'],
  ['Did 10 km along the lake', "I'm in. You set the pace, I complain."],
  ['Had pasta for lunch', 'Pancakes. The answer is always pancakes.'],
  ['Do you like jazz?', 'Let me think about that for a kilometre.'],
  ['Are you a bot?', "I'm part of the demo and live in this service. My pace is excellent, though."],
  ['Brunch with my brother', 'Tell me the rest on the run.'],
])('%s', (heard, says) => expect(first([text(heard)])).toMatchObject({ body: says }));

it('answers photos and voice notes, whatever is written under them', () => {
  expect(first([{ kind: 'image', body: 'Lunch' }])).toMatchObject({ body: expect.stringContaining('beautiful') });
  expect(first([{ kind: 'voice', body: '' }])).toMatchObject({ file: 'voice note' });
  // A plain object would find something inherited under this name. Here the lookup by kind gives
  // nothing, the empty body fits no rule, and the general answers are left.
  expect(first([{ kind: 'constructor', body: '' }])).toMatchObject({ body: 'Tell me the rest on the run.' });
});

it('answers the last of several messages that says something to it, and repeats nothing soon', () => {
  const heard = [text('Hi'), text('Coffee?'), text('Brunch with my brother')];
  const one = first(heard);
  // "Brunch with my brother" fits no rule, so the search goes back to "Coffee?" at index 1. Once
  // its first answer is in `said`, the second one follows.
  expect(one).toMatchObject({ to: 1, body: 'Already holding it.' });
  expect(first(heard, [one.body!])).toMatchObject({ body: 'Black, and more than one.' });
});
