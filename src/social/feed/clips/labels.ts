import { formatPace } from '@/running/format';

/** In seconds for a kilometre. */
export const paceText = (pace: number | null): string => (pace ? formatPace(pace) : '–');
