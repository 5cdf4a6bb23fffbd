/** Only browsers have a history. */
export const useFirstEntry = (): void => {};
