import { logFailure } from '@/core/logFailure';

import { appAlert } from '../dialog/appAlert';
import { tellOfRefusal } from '../dialog/tellOfRefusal';

/** Before a `CodeScanner` opens. When it may not, this has said so; `reason` tells what the camera is for. */
export async function askForCamera(reason: string): Promise<boolean> {
  try {
    const { barcodeScanner } = await import('@/native/barcodeScanner');
    const isAllowed = await barcodeScanner.askForCamera();
    if (!isAllowed) tellOfRefusal('Camera access needed', reason);
    return isAllowed;
  } catch (error) {
    logFailure('The code scanner could not be opened', error);
    appAlert('Error', 'Could not open the scanner. Try again.');
    return false;
  }
}
