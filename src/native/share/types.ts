/**
 * The system's share sheet; where there is none, the message is copied to the clipboard, which the caller has to tell.
 * Rejects when neither works; closing the sheet is no failure.
 */
export type Share = (content: { message: string; url?: string }) => Promise<'offered' | 'copied'>;

export interface SharedFile {
  /** On this device. */
  uri: string;
  name: string;
  mimeType: string;
}

/** The same sheet with a file. `title` stands above it where the system shows one. */
export type ShareFile = (file: SharedFile, title: string) => Promise<'offered' | 'unavailable'>;
