/** A photo or video that goes with a post. */
export interface ShareAttachment {
  /** Made on the phone. It names the uploaded item to the server, so that a repeated upload adds nothing. */
  id: string;
  type: 'image' | 'video';
  uri: string;
  filename?: string;
  mimeType?: string;
  width: number;
  height: number;
  durationMs?: number | null;
}

export interface ShareRunOptions {
  caption: string;
  showMap: boolean;
  showSplits: boolean;
  attachments: ShareAttachment[];
}
