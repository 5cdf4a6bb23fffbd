let pauseLast = () => {};

/**
 * Notes don't talk over each other, nor into a recording, also when they belong to different conversations: whatever
 * sounds is paused. `pause` does that to what comes now.
 */
export function soundAlone(pause = () => {}): void {
  pauseLast();
  pauseLast = pause;
}
