/*
 * Holds the props that both the native and the web `Vanishing` take.
 */
import type { ReactNode } from 'react';

import type { Motion } from '../tapMarks';

export interface VanishingProps {
  motion: Motion;
  children: ReactNode;
}
