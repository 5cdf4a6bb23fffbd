/** Runs `task` once the start and its first drawings are done. Gives a function that cancels it. */
export type RunWhenIdle = (task: () => void) => () => void;
