import { grouped } from '@/core/format';

/** Thousands are set apart from 10,000 on. */
export const peopleCount = (count: number): string => (count < 10_000 ? String(count) : grouped(count));
