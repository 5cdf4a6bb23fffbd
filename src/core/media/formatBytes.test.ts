import { formatBytes } from './formatBytes';

const MIB = 1024 * 1024;

it.each([
  [0, '0 MB'],
  [-5, '0 MB'],
  [Infinity, '0 MB'],
  [5 * MIB, '5.0 MB'],
  [150 * MIB, '150 MB'],
  [1.5 * 1024 * MIB, '1.50 GB'],
  [12 * 1024 * MIB, '12.0 GB'],
])('%d bytes are %s', (bytes, text) => expect(formatBytes(bytes)).toBe(text));
