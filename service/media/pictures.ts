export type PictureType = 'jpg' | 'png' | 'webp';

/** What a file really is, whatever its name and type say; undefined when it is no picture that every phone shows. */
export function pictureType(bytes: Buffer): PictureType | undefined {
  const has = (text: string, at: number) => bytes.subarray(at, at + text.length).equals(Buffer.from(text, 'latin1'));
  if (has('\x89PNG\r\n\x1a\n', 0) && has('IHDR', 12)) return 'png';
  if (has('RIFF', 0) && has('WEBPVP8', 8)) return 'webp';
  return has('\xff\xd8', 0) && hasJpegFrame(bytes) ? 'jpg' : undefined;
}

/** Walks from segment to segment up to the one that gives the picture's size. */
function hasJpegFrame(bytes: Buffer): boolean {
  let at = 2;
  while (at + 9 <= bytes.length && bytes[at] === 0xff) {
    const marker = bytes.readUInt8(at + 1);
    const isFrame = marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker);
    if (isFrame) return bytes.readUInt16BE(at + 5) > 0 && bytes.readUInt16BE(at + 7) > 0;
    at += 2 + bytes.readUInt16BE(at + 2);
  }
  return false;
}
