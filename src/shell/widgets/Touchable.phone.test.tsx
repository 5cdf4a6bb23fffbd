import { render, screen } from '@testing-library/react-native';

import { Touchable } from './Touchable';

test('a phone says what is on, chosen or the current page', () => {
  render(
    <>
      <Touchable aria-label="Kudos" aria-pressed />
      <Touchable aria-label="Easy" aria-pressed={false} />
      <Touchable aria-label="Notes" aria-current="page" />
      <Touchable aria-label="Feed" aria-selected />
      <Touchable aria-label="Back" />
    </>,
  );
  const states = ['Kudos', 'Easy', 'Notes', 'Feed', 'Back'].map((name) => {
    const { accessibilityState } = screen.getByLabelText(name).props;
    return accessibilityState?.selected;
  });
  expect(states).toEqual([true, false, true, true, undefined]);
});
