import type { TextInputProps } from 'react-native';

/** For the `onKeyPress` of a field with several lines. */
export type EnterSends = (send: () => void) => TextInputProps['onKeyPress'];
