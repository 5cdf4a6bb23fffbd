import { useSyncExternalStore } from 'react';

import { keyboard } from '@/native/keyboard';

const isShown = () => keyboard.height() > 0;

export const useKeyboardShown = (): boolean => useSyncExternalStore(keyboard.subscribe, isShown, isShown);
