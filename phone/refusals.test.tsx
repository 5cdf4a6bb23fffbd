import { render } from '@testing-library/react-native';
import { Text, View } from 'react-native';

import { findRefusals, type Drawn } from './refusals';

const refusalsOf = (element: React.ReactElement) => findRefusals(render(element).toJSON() as Drawn);

test.each([
  ['a length in letters', { width: '4rem' }, 'View has the style width: 4rem'],
  ['a place of the browser', { position: 'fixed' }, 'View has the style position: fixed'],
  [
    'a colour of the browser',
    { backgroundColor: 'var(--ground)' },
    'View has the style backgroundColor: var(--ground)',
  ],
  ['a figure that is none', { top: NaN }, 'View has the style top: NaN'],
])('finds %s', (_, style, refusal) => {
  expect(refusalsOf(<View style={style as object} />)).toEqual([refusal]);
});

test('finds a text outside of Text, and lets good ones pass', () => {
  expect(refusalsOf(<View>Lost</View>)).toEqual(['"Lost" stands outside of a Text, in View']);
  expect(
    refusalsOf(
      <View style={{ width: '50%', margin: 'auto', color: 'red' } as object}>
        <Text>Fine</Text>
      </View>,
    ),
  ).toEqual([]);
});
