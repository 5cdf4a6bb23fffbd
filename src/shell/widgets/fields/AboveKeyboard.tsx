import { KeyboardAvoidingView } from 'react-native';

import type { AboveKeyboardProps } from './AboveKeyboard.types';

/** A whole screen that is as much lower as the on-screen keyboard is high. Where the system sees to it, it adds nothing. */
export const AboveKeyboard = (props: AboveKeyboardProps) => <KeyboardAvoidingView behavior="padding" {...props} />;
