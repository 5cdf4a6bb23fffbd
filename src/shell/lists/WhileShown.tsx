import type { ReactNode } from 'react';

/** The phone leaves a covered screen as it is. */
export const WhileShown = ({ children }: { children: ReactNode }) => children;
