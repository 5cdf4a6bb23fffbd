import { useRef, useState } from 'react';

import { appAlert } from '@/shell/dialog/appAlert';
import { askForCamera } from '@/shell/scanner/askForCamera';

import { usernameOfCode } from './trainerCode';

/** `onTrainer` gets the user name that a trainer's code says. */
export function useTrainerScan(onTrainer: (username: string) => void) {
  const [isOpen, setIsOpen] = useState(false);
  /** The camera reports a code many times a second: only the first report counts. */
  const isTaken = useRef(false);

  return {
    isOpen,
    onClose: () => setIsOpen(false),

    async handleOpenScanner() {
      if (!(await askForCamera("Allow camera access to scan a trainer's QR code."))) return;
      isTaken.current = false;
      setIsOpen(true);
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
