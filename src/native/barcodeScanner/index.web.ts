import { prepareZXingModule } from 'barcode-detector';
import { Asset } from 'expo-asset';
import program from 'zxing-wasm/reader/zxing_reader.wasm';

import { askForCamera, CodeCamera } from './CodeCamera';
import type { BarcodeScanner } from './types';

// Where the browser can't read codes by itself. Untold, it would fetch its program from another server.
prepareZXingModule({ overrides: { locateFile: () => Asset.fromModule(program).uri } });

export const barcodeScanner = { askForCamera, CodeCamera } satisfies BarcodeScanner;
