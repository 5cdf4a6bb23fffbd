import { orderedCreateActions } from './createActions';

test.each([
  ['running', true, true, 'run workout post meal record exercise note'],
  ['running, cycling', true, false, 'run workout post meal record exercise'],
  ['running,mixed', true, false, 'workout run post meal record exercise'],
  ['weightlifting,running', true, false, 'workout run post meal record exercise'],
  ['', false, false, 'workout run post record exercise'],
])('sports %j, nutrition %s, notes missing in the bar %s', (sports, nutrition, notesMissing, expected) => {
  const actions = orderedCreateActions(sports, nutrition, notesMissing);
  expect(actions.map(({ key }) => key).join(' ')).toBe(expected);
});
