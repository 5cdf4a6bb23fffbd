/*
 * Goes back through the shell's navigation, handing it the nutrition tab unless the caller names
 * another section.
 */
import type { Href } from 'expo-router';

import { goBack as back } from '@/shell/navigation';

export const goBack = (section: Href = '/(tabs)/nutrition'): void => back(section);
