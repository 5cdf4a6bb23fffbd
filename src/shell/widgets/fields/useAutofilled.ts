import type { RefObject } from 'react';
import type { TextInput } from 'react-native';

/** The phone reports what it fills in like typed text. */
export const useAutofilled = (_input: RefObject<TextInput | null>): boolean => false;
