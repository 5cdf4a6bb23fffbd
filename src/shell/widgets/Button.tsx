import { size as sizes } from '../theme';
import type { IconName } from './Icon';
import { PillButton, pillLooks } from './buttons/PillButton';

export interface ButtonProps {
  label: string;
  /** What a screen reader says instead, where the label says too little. */
  name?: string;
  onPress(): void;
  /** The one next action of a screen is solid; `line` is for the bare ground, `quiet` for cards. */
  kind?: 'solid' | 'tonal' | 'quiet' | 'line' | 'text' | 'danger';
  /** Large in forms and sheets, medium in cards, small in headers. */
  size?: 'large' | 'medium' | 'small';
  icon?: IconName;
  /** Shows a spinner in place of the label. */
  busy?: boolean;
  disabled?: boolean;
  /** Takes the whole width it is given. */
  stretch?: boolean;
}

const measures = {
  large: { height: sizes.buttonLarge, type: 'actionLarge', side: 24 },
  medium: { height: sizes.buttonMedium, type: 'actionMedium', side: 18 },
  small: { height: sizes.buttonSmall, type: 'actionSmall', side: 14 },
} as const;

export function Button({ kind = 'solid', size = 'medium', ...pill }: ButtonProps) {
  const { side, ...measure } = measures[size];
  return <PillButton {...pill} {...measure} side={kind === 'text' ? 14 : side} look={pillLooks[kind]} />;
}
