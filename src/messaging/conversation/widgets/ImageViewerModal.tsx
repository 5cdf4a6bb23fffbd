export interface ImageViewerModalProps {
  /** Visible exactly while there is one. */
  uri: string | null;
  onClose(): void;
}

export function ImageViewerModal(_: ImageViewerModalProps) {
  return null;
}
