import type { PressableProps } from 'react-native';

export interface TouchableProps extends PressableProps {
  /** How far beyond its drawing it answers, for what is drawn smaller than a fingertip. */
  reach?: number;
}
