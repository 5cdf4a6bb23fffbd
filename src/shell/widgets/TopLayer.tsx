import { Modal } from 'react-native';

import type { TopLayerProps } from './TopLayer.types';

/** Covers the whole screen, above every layer that opened before it. Mount it only while it is open. */
export function TopLayer({ onRequestClose, children }: TopLayerProps) {
  return (
    <Modal transparent statusBarTranslucent navigationBarTranslucent onRequestClose={onRequestClose}>
      {children}
    </Modal>
  );
}
