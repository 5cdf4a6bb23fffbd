/** The system's share sheet. Rejects when nothing can be shared; closing the sheet is no failure. */
export type Share = (content: { message: string; url?: string }) => Promise<void>;
