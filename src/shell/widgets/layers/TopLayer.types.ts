import type { ReactNode } from 'react';

export interface TopLayerProps {
  /** The back key or Escape. */
  onRequestClose(): void;
  /** What the layer is called by a screen reader. */
  label?: string;
  children: ReactNode;
}
