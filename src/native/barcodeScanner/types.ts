import type { ComponentType } from 'react';

export type CodeKind = 'ean13' | 'ean8' | 'upc_a' | 'upc_e' | 'code128' | 'qr';

export interface CodeCameraProps {
  /** It reads these and no others. */
  kinds: readonly CodeKind[];
  /** Called several times a second while a code is in sight. Without it nothing is read. */
  onCode?(code: string): void;
  /** The picture can't be shown: another app has the camera, for example. */
  onFailure?(): void;
  torch?: boolean;
}

/** Several hundred kilobytes in the browser: import the facility when the scanner is first opened. */
export interface BarcodeScanner {
  /** Asks the person unless that is settled. Gives whether the camera may be used. */
  askForCamera(): Promise<boolean>;
  /** What the back camera sees. Fills the view that it stands in. */
  CodeCamera: ComponentType<CodeCameraProps>;
}
