import type { MetricField, PlayerExerciseEntry } from '../records';
import { editableWorkoutMetric, formatWorkoutPlayerMetric, METRIC_FIELDS } from './metrics';
import type { ShownValues } from './shownValues';
import { WORKOUT_PLAYER_CONTROLS_TOKENS as tokens } from './tokens';

export interface WorkoutPlayerMetric {
  field: MetricField;
  label: string;
  value: string;
  editable: boolean;
  keyboard: 'integer' | 'decimal';
}

/** Everything that the controls panel shows. */
export interface WorkoutPlayerControlsModel {
  /** Another one for each entry, and the same for as long as that entry is the current one. */
  controlKey: string;
  /** Values of a draft are typed into the panel; those of a session are changed in a dialog. */
  mode: 'draft' | 'session' | 'readOnly';
  collapsed: boolean;
  /** Sets, reps, weight and rest. */
  metrics: WorkoutPlayerMetric[];
  /** From 1. */
  currentIndex: number;
  totalCount: number;
  canGoPrevious: boolean;
  nextAction: 'next' | 'done';
}

/** What the panel is about. */
export interface ControlsSubject extends Pick<PlayerExerciseEntry, MetricField | 'key' | 'workoutExerciseId'> {
  mode: WorkoutPlayerControlsModel['mode'];
  isCollapsed: boolean;
  /** From 0. */
  index: number;
  count: number;
}

const plannedLabels = { sets: 'SETS', reps: 'REPS / SET', weightKg: 'WEIGHT / SET', restSec: 'REST / SET' };
const averageLabels = { sets: 'SETS', reps: 'REPS AVG', weightKg: 'WEIGHT AVG KG', restSec: 'REST AVG SEC' };

export function controlsModel(subject: ControlsSubject, values: ShownValues): WorkoutPlayerControlsModel {
  const { key, mode, isCollapsed, index, count, workoutExerciseId } = subject;
  const isDraft = mode === 'draft';
  return {
    controlKey: key,
    mode,
    collapsed: isCollapsed,
    metrics: METRIC_FIELDS.map((field) => ({
      field,
      label: (isDraft ? plannedLabels : averageLabels)[field],
      value: isDraft ? editableWorkoutMetric(subject[field]) : formatWorkoutPlayerMetric(values[field]),
      editable: isDraft || (mode === 'session' && workoutExerciseId !== undefined),
      keyboard: field === 'weightKg' ? 'decimal' : 'integer',
    })),
    currentIndex: index + 1,
    totalCount: Math.max(1, count),
    canGoPrevious: index > 0,
    nextAction: index >= count - 1 ? 'done' : 'next',
  };
}

const { collapsedBaseHeight, expandedBaseHeight, baseBottomPadding } = tokens.dimensions;
const ROOM_ABOVE_KEYBOARD = 64;

/** What the panel keeps free below its last row. */
export const controlsBottomPadding = (isCollapsed: boolean, isKeyboardShown: boolean, bottomInset: number): number =>
  baseBottomPadding + (!isKeyboardShown ? bottomInset : isCollapsed ? 0 : ROOM_ABOVE_KEYBOARD);

export const workoutPlayerControlsHeight = (collapsed: boolean, bottomPadding: number): number =>
  (collapsed ? collapsedBaseHeight : expandedBaseHeight) + Math.max(0, bottomPadding - baseBottomPadding);

/** What a native view gets to draw the panel. */
export interface WorkoutPlayerControlsPayload {
  model: WorkoutPlayerControlsModel;
  bottomPadding: number;
  tokens: typeof tokens;
}

export const workoutPlayerControlsNativePayload = (model: WorkoutPlayerControlsModel, bottomPadding: number): string =>
  JSON.stringify({
    model,
    bottomPadding: Math.max(0, bottomPadding),
    tokens,
  } satisfies WorkoutPlayerControlsPayload);
