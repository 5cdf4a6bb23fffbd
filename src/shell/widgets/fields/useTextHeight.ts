import type { RefObject } from 'react';
import type { TextInput } from 'react-native';

/** A phone's field grows with its text by itself. */
export const useTextHeight = (_field: RefObject<TextInput | null>): void => {};
