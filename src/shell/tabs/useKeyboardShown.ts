import { useEffect, useState } from 'react';

import { subscribeKeyboard } from '@/native/keyboard';

export function useKeyboardShown(): boolean {
  const [isShown, setIsShown] = useState(false);
  useEffect(() => subscribeKeyboard(setIsShown), []);
  return isShown;
}
