/**
 * The phone's back key. The newest handler is asked first; one that gives true has handled the press, and nobody else
 * hears of it. Gives a function that removes the handler.
 */
export type SubscribeBackKey = (handler: () => boolean) => () => void;
