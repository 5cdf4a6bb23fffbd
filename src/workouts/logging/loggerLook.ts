import { color } from '@/shell/theme';

/** The theme's colours by what they are for in the logger, the rest timer and the stepper. */
export const workoutLoggingColors = {
  accent: color.accent,
  card: color.card,
  border: color.outline,
  separator: color.divider,
  text: color.text,
  muted: color.muted,
  subdued: color.muted,
} as const;

export const inlineWorkoutLoggerLayout = {
  /** Takes back the inset of the card in which the logger lies. */
  sideMargin: -16,
  gutter: 8,
  inset: 18,
  /** On a phone so narrow that the sets need the room. */
  narrowInset: 8,
  narrowWidth: 340,
  editableHeaderMinHeight: 112,
  titleMinimumFontScale: 0.72,
} as const;
