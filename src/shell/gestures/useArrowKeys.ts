export interface ArrowKeyOptions {
  /** Only what is in sight listens. */
  isOn: boolean;
  /** 1 for down, -1 for up. */
  onStep(direction: 1 | -1): void;
}

/** Only a browser has such keys. */
export const useArrowKeys = (_options: ArrowKeyOptions): void => {};
