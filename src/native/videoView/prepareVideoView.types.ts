/** Loads what the first video needs, for screens from which one is likely to be opened. */
export type PrepareVideoView = () => void;
