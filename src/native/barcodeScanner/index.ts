import { askForCamera, CodeCamera } from './CodeCamera';
import type { BarcodeScanner } from './types';

export const barcodeScanner = { askForCamera, CodeCamera } satisfies BarcodeScanner;
