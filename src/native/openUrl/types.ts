/** Leads out of the app to a web page. Rejects when nothing can open it. */
export type OpenUrl = (url: string) => Promise<void>;
