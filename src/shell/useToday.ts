import { useSyncExternalStore } from 'react';

import { localToday, type LocalDate } from '@/core/localDate';
import { lifecycle } from '@/native/lifecycle';

/** The day where the phone is. It is the next one when the app comes back after a night. */
export const useToday = (): LocalDate => useSyncExternalStore(lifecycle.subscribe, localToday);
