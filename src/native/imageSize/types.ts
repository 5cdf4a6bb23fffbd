/** Width and height of a picture, remote or local. Rejects when it can't be loaded. */
export type GetImageSize = (uri: string) => Promise<{ width: number; height: number }>;
