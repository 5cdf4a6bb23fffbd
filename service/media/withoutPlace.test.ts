/** @jest-environment node */
import { withoutPlace } from './withoutPlace';

/**
 * Builds small JPEG, PNG and WebP files by hand, with the text GPS wherever a phone might write
 * about the photo, and compares what `withoutPlace` leaves of them. The contents are mere words,
 * since the code under test goes by markers, names and lengths and decodes no picture.
 */
const segment = (marker: number, content: string) => {
  const bytes = Buffer.from(content, 'latin1');
  // A segment's length counts its own two bytes but not the marker: "table" gives 7.
  return Buffer.concat([Buffer.from([0xff, marker, (bytes.length + 2) >> 8, (bytes.length + 2) & 0xff]), bytes]);
};
/** An Exif with two entries, "left side down" (6) and the place, in the byte order of most phones or the other one. */
const exif = {
  II: '\x2a\0\x08\0\0\0\x02\0\x12\x01\x03\0\x01\0\0\0\x06\0\0\0',
  MM: '\0\x2a\0\0\0\x08\0\x02\x01\x12\0\x03\0\0\0\x01\0\x06\0\0',
};
const start = Buffer.from([0xff, 0xd8]);
/**
 * The 0xff 0xe1 after the scan looks like an Exif marker, but belongs to the picture. It has to
 * stay, as the walk ends at 0xda.
 */
const picture = Buffer.concat([segment(0xdb, 'table'), segment(0xda, 'scan'), Buffer.from('picture \xff\xe1 data')]);

it.each(['II', 'MM'] as const)('keeps which side is up, and nothing else that the phone knew (%s)', (order) => {
  const photo = Buffer.concat([
    start,
    segment(0xe1, `Exif\0\0${order}${exif[order]}N 41 52 GPS`),
    segment(0xe1, 'http://ns.adobe.com/xap GPS'),
    segment(0xfe, 'GPS'),
    picture,
  ]);
  const cleaned = withoutPlace(photo, 'jpg');
  expect(cleaned.includes('GPS')).toBe(false);
  expect(cleaned.subarray(-picture.length)).toEqual(picture);
  // What is left is read again as it was written.
  expect(withoutPlace(cleaned, 'jpg')).toEqual(cleaned);
  // Behind the start (2), the marker and length (4) and the Exif name (6), the orientation is at
  // byte 18 of the TIFF.
  expect(cleaned.readUInt16BE(2 + 4 + 6 + 18)).toBe(6);
});

test('takes what is written beside the picture out of PNG and WebP files', () => {
  const length = (bytes: Buffer, write: 'writeUInt32BE' | 'writeUInt32LE') => {
    const field = Buffer.alloc(4);
    field[write](bytes.length);
    return field;
  };
  // "sum4" only fills the place of the checksum, which is copied unread.
  const pngChunk = (name: string, content: string) =>
    Buffer.concat([length(Buffer.from(content), 'writeUInt32BE'), Buffer.from(`${name}${content}sum4`)]);
  const png = (...chunks: Buffer[]) => Buffer.concat([Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'), ...chunks]);
  const [header, pixels, end] = [pngChunk('IHDR', 'size'), pngChunk('IDAT', 'pixels'), pngChunk('IEND', '')];
  const taken = png(header, pngChunk('eXIf', 'GPS'), pixels, pngChunk('tEXt', 'GPS'), end);
  expect(withoutPlace(taken, 'png')).toEqual(png(header, pixels, end));

  const webpChunk = (name: string, content: string) => {
    const bytes = Buffer.from(content, 'latin1');
    // Chunks are padded to an even length, though the length field doesn't count the padding:
    // "odd" says 3 and takes 4.
    return Buffer.concat([Buffer.from(name), length(bytes, 'writeUInt32LE'), bytes, Buffer.alloc(bytes.length % 2)]);
  };
  const webp = (...chunks: Buffer[]) => {
    const body = Buffer.concat([Buffer.from('WEBP'), ...chunks]);
    return Buffer.concat([Buffer.from('RIFF'), length(body, 'writeUInt32LE'), body]);
  };
  const image = webpChunk('VP8 ', 'odd');
  const shot = webp(webpChunk('VP8X', '\x1csize'), image, webpChunk('EXIF', 'GPS'), webpChunk('XMP ', 'GPS!'));
  // 0x1c without the bits 0x08 (Exif) and 0x04 (XMP) is 0x10. The length in the head must shrink
  // too, which the comparison with a newly built file shows.
  expect(withoutPlace(shot, 'webp')).toEqual(webp(webpChunk('VP8X', '\x10size'), image));
});
