import type { PickedFile } from '@/native/mediaPicker/types';

const TYPES: Record<string, string> = { png: 'image/png', webp: 'image/webp', heic: 'image/heic' };

/** "jpg" where an address has no ending that says something, as those of a browser. */
const endingOf = (address: string): string =>
  /\.([a-z0-9]+)$/i.exec(address.split('?')[0]!)?.[1]?.toLowerCase() ?? 'jpg';

/** A picked screenshot as part of a form. What the picker doesn't say is read from its ending. */
export function attachmentOf({ uri, fileName, mimeType }: PickedFile) {
  const ending = endingOf(fileName || uri);
  return {
    uri,
    name: fileName || `feedback-screenshot.${ending}`,
    type: mimeType || (TYPES[ending] ?? 'image/jpeg'),
  };
}
