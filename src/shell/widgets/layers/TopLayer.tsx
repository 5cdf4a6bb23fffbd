import { useLayoutEffect } from 'react';
import { Modal } from 'react-native';

import { catchSecondTap } from '../press/catchSecondTap';
import type { TopLayerProps } from './TopLayer.types';

/**
 * Covers the whole screen, above every layer that opened before it. Mount it only while it is open. A touch that is
 * under way then goes on in the window where it began, and presses nothing here.
 */
export function TopLayer({ onRequestClose, children }: TopLayerProps) {
  useLayoutEffect(catchSecondTap, []);
  return (
    <Modal transparent statusBarTranslucent navigationBarTranslucent onRequestClose={onRequestClose}>
      {children}
    </Modal>
  );
}
