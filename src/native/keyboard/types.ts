/** Tells whether the on-screen keyboard covers the bottom of the screen. */
export type SubscribeKeyboard = (listener: (shown: boolean) => void) => () => void;
