/*
 * Trims an exercise's name, with a fixed title for missing or blank ones.
 */
import type { Exercise } from './records';

export const titleOf = ({ name }: Pick<Exercise, 'name'>): string => name?.trim() || 'Unknown Exercise';
