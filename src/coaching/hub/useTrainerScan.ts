import { useRef, useState } from 'react';

import { logFailure } from '@/core/logFailure';
import { appAlert } from '@/shell/dialog/appAlert';

import { usernameOfCode } from './trainerCode';

/** `onTrainer` gets the user name that a trainer's code says. */
export function useTrainerScan(onTrainer: (username: string) => void) {
  const [isOpen, setIsOpen] = useState(false);
  /** The camera reports a code many times a second: only the first report counts. */
  const isTaken = useRef(false);

  const fail = (error?: unknown) => {
    setIsOpen(false);
    logFailure('The code scanner could not be opened', error);
    appAlert('Error', 'Could not open the camera. Another app may be using it.');
  };

  return {
    isOpen,
    onFailure: () => fail(),
    onClose: () => setIsOpen(false),

    async handleOpenScanner() {
      try {
        const { barcodeScanner } = await import('@/native/barcodeScanner');
        if (!(await barcodeScanner.askForCamera())) {
          return appAlert('Camera access needed', "Allow camera access to scan a trainer's QR code.");
        }
        isTaken.current = false;
        setIsOpen(true);
      } catch (error) {
        fail(error);
      }
    },

    handleScanResult(code: string) {
      if (isTaken.current) return;
      isTaken.current = true;
      setIsOpen(false);
      const username = usernameOfCode(code);
      if (username === null) appAlert('Invalid QR code', 'This QR code is not an Kavel trainer code.');
      else onTrainer(username);
    },
  };
}
