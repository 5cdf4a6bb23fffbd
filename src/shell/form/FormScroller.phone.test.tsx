import { act, render } from '@testing-library/react-native';
import { StyleSheet, View } from 'react-native';

import { keyboard } from '@/native/keyboard';

import { FormScroller } from './FormScroller';

test('a form ends where the keyboard begins, and has its room back afterwards', () => {
  let tell = () => {};
  jest.spyOn(keyboard, 'subscribe').mockImplementation((listener) => {
    tell = listener;
    return () => {};
  });
  const top = jest.spyOn(keyboard, 'top');
  const measureInWindow = (give: (...place: number[]) => void) => give(0, 100, 412, 792);
  const { toJSON, UNSAFE_root: root } = render(
    <FormScroller>
      <View />
    </FormScroller>,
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
