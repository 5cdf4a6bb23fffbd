/**
 * The system's share sheet; where there is none, the message is copied to the clipboard, which the caller has to tell.
 * Rejects when neither works; closing the sheet is no failure.
 */
export type Share = (content: { message: string; url?: string }) => Promise<'offered' | 'copied'>;
