import { localToday, type LocalDate } from '@/core/localDate';

import { useEachMinute } from './useEachMinute';

/** The day where the phone is, also when the app comes back after a night, or shows all through it. */
export const useToday = (): LocalDate => useEachMinute(localToday);
