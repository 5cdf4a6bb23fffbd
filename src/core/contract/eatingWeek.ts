/** A light day's part of the usual calories. */
export const LIGHT_DAY = 0.75;

/** So many times their usual calories people still eat on a day that takes up what others leave out. */
export const MOST_EATEN = 5 / 3;
