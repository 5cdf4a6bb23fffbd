/*
 * Records which row counts reach a list's effects while its screen is covered and shown again.
 * Effects run anew when a hidden list wakes, even with unchanged rows, so `seen` also shows the
 * wake itself.
 */
import { useEffect, type ComponentProps } from 'react';
import { render } from '@testing-library/react';
import { NavigationContext } from 'expo-router/react-navigation';

import { WhileShown } from './WhileShown';

/**
 * Jest lifts the mock above the imports, and lets its factory use outer variables only if their
 * names begin with `mock`.
 */
let mockIsShown = true;
jest.mock('expo-router/react-navigation', () => ({
  ...jest.requireActual('expo-router/react-navigation'),
  useIsFocused: () => mockIsShown,
}));

/**
 * Only its presence counts: without a value in the context, children are drawn without any
 * resting.
 */
const navigation = {} as ComponentProps<typeof NavigationContext>['value'];

it('wakes a covered list with the rows that it knew, before it gives it fewer', () => {
  const seen: number[] = [];
  const List = ({ rows }: { rows: number }) => {
    useEffect(() => void seen.push(rows), [rows]);
    return null;
  };
  const tree = (rows: number) => (
    <NavigationContext value={navigation}>
      <WhileShown>
        <List rows={rows} />
      </WhileShown>
    </NavigationContext>
  );
  const { rerender } = render(tree(9));
  rerender(tree(8));
  mockIsShown = false;
  rerender(tree(8));
  rerender(tree(3));
  expect(seen).toEqual([9, 8]);
  mockIsShown = true;
  rerender(tree(2));
  // The second 8 is the wake with the old rows. The 3 came under cover and was never drawn.
  expect(seen).toEqual([9, 8, 8, 2]);
});
