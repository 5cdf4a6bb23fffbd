/** Rejects where the system doesn't allow it. */
export type CopyText = (text: string) => Promise<void>;
