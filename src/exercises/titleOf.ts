import type { Exercise } from './records';

export const titleOf = ({ name }: Exercise): string => name?.trim() || 'Unknown Exercise';
