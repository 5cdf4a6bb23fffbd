import type { TextStyle } from 'react-native';

import type { TypeName } from '../theme';

/** Gives the kinds of text in the faces that can be drawn by now: text never waits for a font. */
export type UseTypeStyles = () => Record<TypeName, TextStyle>;

/** Tells whether icons can be drawn. Until then they would show as empty boxes. */
export type UseIconFace = () => boolean;
