/** Shows a document, of this device or of the web, outside the app. Rejects when it can't be read or nothing shows it. */
export type OpenPdf = (uri: string) => Promise<void>;
