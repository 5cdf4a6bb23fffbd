import type { PictureType } from './pictures';

const EXIF = 'Exif\0\0';
const ORIENTATION = 0x0112;

/** A photo without what phones write into it: where, when and with what it was taken. The picture itself stays as it is. */
export const withoutPlace = (photo: Buffer, type: PictureType): Buffer =>
  ({ jpg: jpegWithoutPlace, png: pngWithoutPlace, webp: webpWithoutPlace })[type](photo);

/** Only which side is up stays. */
function jpegWithoutPlace(jpeg: Buffer): Buffer {
  const kept = [jpeg.subarray(0, 2)];
  let orientation = 1;
  let at = 2;
  // Up to the picture itself (0xda) everything lies in segments that name their own length.
  while (at + 4 <= jpeg.length && jpeg[at] === 0xff && jpeg[at + 1] !== 0xda) {
    const marker = jpeg.readUInt8(at + 1);
    const segment = jpeg.subarray(at, at + 2 + jpeg.readUInt16BE(at + 2));
    const isAbout = (marker >= 0xe1 && marker <= 0xef && marker !== 0xe2 && marker !== 0xee) || marker === 0xfe;
    if (!isAbout) kept.push(segment);
    else if (segment.toString('latin1', 4, 10) === EXIF)
      orientation = orientationOf(segment.subarray(10)) ?? orientation;
    at += segment.length;
  }
  return Buffer.concat([kept[0]!, orientationSegment(orientation), ...kept.slice(1), jpeg.subarray(at)]);
}

function pngWithoutPlace(png: Buffer): Buffer {
  const kept = [png.subarray(0, 8)];
  for (let at = 8; at + 12 <= png.length;) {
    // The length, the name, what it holds, and a checksum.
    const chunk = png.subarray(at, at + 12 + png.readUInt32BE(at));
    if (!['eXIf', 'tEXt', 'iTXt', 'zTXt', 'tIME'].includes(chunk.toString('latin1', 4, 8))) kept.push(chunk);
    at += chunk.length;
  }
  return Buffer.concat(kept);
}

function webpWithoutPlace(webp: Buffer): Buffer {
  const kept = [Buffer.from(webp.subarray(0, 12))];
  for (let at = 12; at + 8 <= webp.length;) {
    const length = webp.readUInt32LE(at + 4);
    const chunk = Buffer.from(webp.subarray(at, at + 8 + length + (length % 2)));
    const name = chunk.toString('latin1', 0, 4);
    // The first chunk also says which others there are.
    if (name === 'VP8X' && length > 0) chunk.writeUInt8(chunk.readUInt8(8) & ~0x0c, 8);
    if (name !== 'EXIF' && name !== 'XMP ') kept.push(chunk);
    at += chunk.length;
  }
  const whole = Buffer.concat(kept);
  whole.writeUInt32LE(whole.length - 8, 4);
  return whole;
}

/** Exif is a TIFF: a list of entries of 12 bytes, in the byte order that its first letters name. */
function orientationOf(tiff: Buffer): number | undefined {
  const isLittle = tiff.toString('latin1', 0, 2) === 'II';
  const short = (at: number) => (at + 2 > tiff.length ? 0 : isLittle ? tiff.readUInt16LE(at) : tiff.readUInt16BE(at));
  const list = tiff.length < 8 ? 0 : isLittle ? tiff.readUInt32LE(4) : tiff.readUInt32BE(4);
  for (let entry = 0; entry < short(list); entry++) {
    const at = list + 2 + 12 * entry;
    if (short(at) === ORIENTATION) return short(at + 8);
  }
  return undefined;
}

function orientationSegment(orientation: number): Buffer {
  const tiff = Buffer.alloc(26);
  tiff.write('MM\0*', 'latin1');
  tiff.writeUInt32BE(8, 4);
  tiff.writeUInt16BE(1, 8);
  tiff.writeUInt16BE(ORIENTATION, 10);
  tiff.writeUInt16BE(3, 12);
  tiff.writeUInt32BE(1, 14);
  tiff.writeUInt16BE(orientation, 18);
  const head = Buffer.from([0xff, 0xe1, 0, 2 + EXIF.length + tiff.length]);
  return Buffer.concat([head, Buffer.from(EXIF, 'latin1'), tiff]);
}
