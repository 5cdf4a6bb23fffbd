/*
 * Checks how forms on a phone keep their place when the keyboard opens or an error box appears.
 * The keyboard, the measured place on screen and the content's height are all faked, since nothing
 * is laid out in a test.
 */
import { act, fireEvent, render } from '@testing-library/react-native';
import { ScrollView, StyleSheet, View } from 'react-native';

import { keyboard } from '@/native/keyboard';

import { AboveKeyboard } from '../widgets/fields/AboveKeyboard';
import { ErrorBox } from './ErrorBox';
import { FormScroller } from './FormScroller';

test.each([
  ['a form', FormScroller],
  ['a screen with a composer', AboveKeyboard],
])('below a banner, %s ends where the keyboard begins, and has its room back afterwards', (_, Room) => {
  // Replaced by the component's own listener on subscribing, so that the test can announce a
  // change of the keyboard.
  let tell = () => {};
  jest.spyOn(keyboard, 'subscribe').mockImplementation((listener) => {
    tell = listener;
    return () => {};
  });
  const top = jest.spyOn(keyboard, 'top');
  // The room begins at 100 and is 792 high, so it ends at 892. With the keyboard's top at 560, 892
  // - 560 = 332 is covered.
  const measureInWindow = (give: (...place: number[]) => void) => give(0, 100, 412, 792);
  const { toJSON, UNSAFE_root: root } = render(
    <Room>
      <View />
    </Room>,
  );
  Object.assign(root.findAllByType(View)[0]!.instance, { measureInWindow });
  const roomBelow = () => StyleSheet.flatten((toJSON() as unknown as { props: { style: object } }).props.style);
  top.mockReturnValue(560);
  act(tell);
  expect(roomBelow()).toMatchObject({ paddingBottom: 332 });
  top.mockReturnValue(Infinity);
  act(tell);
  expect(roomBelow()).toMatchObject({ paddingBottom: 0 });
});

test('an error box leaves the button below it where it was pressed; what unfolds later moves nothing', () => {
  jest.useFakeTimers();
  const form = (problem: string) => (
    <FormScroller>
      <ErrorBox message={problem} />
    </FormScroller>
  );
  const { rerender, UNSAFE_getByType: get } = render(form(''));
  const scrollTo = jest.spyOn(get(ScrollView).instance, 'scrollTo');
  const grow = (height: number) => act(() => get(ScrollView).props.onContentSizeChange(412, height));
  grow(1500);
  // Tells the form where it is scrolled to; the expected position starts from here.
  fireEvent.scroll(get(ScrollView), { nativeEvent: { contentOffset: { y: 700 } } });
  rerender(form('Try again later.'));
  grow(1556);
  // The box adds 1556 - 1500 = 56, so the page moves from 700 to 756, without animation.
  expect(scrollTo.mock.calls).toEqual([[{ y: 756, animated: false }]]);
  jest.advanceTimersByTime(1000);
  grow(1800);
  expect(scrollTo).toHaveBeenCalledTimes(1);
  jest.useRealTimers();
});
