import type { Ref } from 'react';
import type { PressableProps, View } from 'react-native';

export interface TouchableProps extends PressableProps {
  ref?: Ref<View>;
  /** How far beyond its drawing it answers, for what is drawn smaller than a fingertip. */
  reach?: number;
  /** The id of the text that explains it, for a browser. A phone's screen reader reads `accessibilityHint`. */
  'aria-describedby'?: string;
  /** Whether it is on. A phone's screen reader calls it selected, as it does with the current page. */
  'aria-pressed'?: boolean;
  'aria-current'?: 'page';
  /**
   * Doesn't grow lighter while pressed: a whole film, a picture, the ground behind a dialog. What draws its pressed look
   * itself, from `({ pressed }) => …`, needn't say so.
   */
  isQuiet?: boolean;
}
