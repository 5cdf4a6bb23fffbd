import type { MetricField } from '../records';

export interface PlayerControlsProps {
  /** A press on a value, which opens its dialog. */
  onMetricPress(field: MetricField): void;
  /** What is typed into a draft's value. */
  onMetricChange(field: MetricField, text: string): void;
  /** The last exercise's "Done". */
  onFinish(): void;
}

/** The panel at the bottom. It takes everything else from the player's state. */
export function PlayerControls(_: PlayerControlsProps) {
  return null;
}
