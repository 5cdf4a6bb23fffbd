export const GOALS_PATH = '/api/nutrition/goals/';
export const COACHING_PATH = '/api/nutrition/coaching/';
export const MEALS_PATH = '/api/nutrition/meals/';
export const WEIGHT_PATH = '/api/nutrition/weight/';
export const SUMMARY_PATH = `${MEALS_PATH}summary/`;
