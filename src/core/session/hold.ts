let holds = 0;
let letGo = () => {};
let released = Promise.resolve();

/**
 * For what the sign-in page would cut short, such as a run that is being recorded: a session that the server refuses
 * meanwhile ends only afterwards. Gives what lets go of it.
 */
export function holdSession(): () => void {
  if (holds++ === 0) released = new Promise((resolve) => (letGo = resolve));
  let isHeld = true;
  return () => {
    if (isHeld && --holds === 0) letGo();
    isHeld = false;
  };
}

export const isSessionHeld = (): boolean => holds > 0;

export const untilSessionReleased = (): Promise<void> => released;
