import type { IconName } from '../widgets/Icon';

export interface CreateAction {
  key: string;
  label: string;
  icon: IconName;
  /** Missing where a subsystem runs something of its own: see `createActions` of the registry. */
  path?: string;
  params?: Record<string, string>;
}

const ACTIONS = {
  record: { key: 'record', label: 'Record Video', icon: 'camera' },
  workout: {
    key: 'workout',
    label: 'Strength Workout',
    icon: 'format-list-bulleted',
    path: '/workouts',
    params: { initialTab: 'workouts' },
  },
  run: { key: 'run', label: 'Start Run', icon: 'map-marker-path', path: '/running/live' },
  meal: { key: 'meal', label: 'Log Meal', icon: 'food-apple', path: '/nutrition/food-search' },
  post: { key: 'post', label: 'Post', icon: 'message-draw', path: '/compose/post' },
  exercise: { key: 'exercise', label: 'Add Exercise', icon: 'plus-box-outline', path: '/exercises/add' },
  note: {
    key: 'note',
    label: 'Add Note',
    icon: 'note-plus-outline',
    path: '/(tabs)/notes',
    params: { create: '1' },
  },
} satisfies Record<string, CreateAction>;

/** What the Create sheet offers, what the viewer does most first. */
export function orderedCreateActions(
  primarySport: string,
  nutritionTracking: boolean,
  notesMissing: boolean,
): CreateAction[] {
  const sports = primarySport.split(',').map((sport) => sport.trim());
  const runsOnly = sports.includes('running') && !sports.includes('weightlifting') && !sports.includes('mixed');
  return [
    ...(runsOnly ? [ACTIONS.run, ACTIONS.workout] : [ACTIONS.workout, ACTIONS.run]),
    ACTIONS.post,
    ...(nutritionTracking ? [ACTIONS.meal] : []),
    ACTIONS.record,
    ACTIONS.exercise,
    ...(notesMissing ? [ACTIONS.note] : []),
  ];
}
