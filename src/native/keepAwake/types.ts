/** Keeps the screen on until the function that it gives is called. A phone that refuses goes dark as usual. */
export type KeepAwake = () => () => void;
