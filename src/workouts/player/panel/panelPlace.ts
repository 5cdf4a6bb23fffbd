import { workoutPlayerControlsHeight } from './model';
import type { WorkoutPlayerControlsProps } from './controls.types';
import { WORKOUT_PLAYER_CONTROLS_TOKENS as tokens } from './tokens';

export interface PanelPlace {
  height: number;
  bottom: number;
  opacity: number;
  translateY: number;
}

/** Where the panel stands. Hidden it lies below the screen. */
export function panelPlace(
  props: Pick<WorkoutPlayerControlsProps, 'model' | 'visible' | 'bottomOffset' | 'bottomPadding'>,
): PanelPlace {
  const { model, visible, bottomOffset, bottomPadding } = props;
  const height = workoutPlayerControlsHeight(model.collapsed, bottomPadding);
  return {
    height,
    bottom: bottomOffset,
    opacity: visible ? 1 : 0,
    translateY: visible ? 0 : height + bottomOffset + tokens.dimensions.hiddenExtraOffset,
  };
}

/** Above the film and everything that lies over it. */
export const panelBox = { position: 'absolute', left: 0, right: 0, zIndex: 80 } as const;
