/*
 * Gives the schedule's screens one shared way back, tied to the profile's coaching page.
 */
import { goBack as back } from '@/shell/navigation';

export const goBack = (): void => back('/(tabs)/profile/coaching');
