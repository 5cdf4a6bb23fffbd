import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { router, useNavigation, usePathname } from 'expo-router';
import { useIsFocused, usePreventRemove } from 'expo-router/react-navigation';

import { rememberViewer } from '@/core/session/viewer';

import { guardHistory } from './root/historyGuard';

type Leave = (go?: () => void) => void;

/**
 * While `isOn`, whoever wants to leave the screen is held back and `ask` runs instead: by the back key, a gesture, a
 * button, or the browser's own back. What it gives, to `ask` too, leaves all the same, going back unless it is told
 * where to go. The end of the session always leads out.
 */
export function useLeaveGuard(isOn: boolean, ask: (leave: Leave) => void): Leave {
  const navigation = useNavigation();
  const isLeaving = useRef(false);
  const [isSameViewer] = useState(rememberViewer);
  const holdsBack = () => !isLeaving.current && isSameViewer();
  const leave: Leave = (go = router.back) => {
    isLeaving.current = true;
    go();
  };

  usePreventRemove(isOn, ({ data }) => {
    if (holdsBack()) ask(leave);
    else navigation.dispatch(data.action);
  });

  const path = usePathname();
  const isFocused = useIsFocused();
  const isHeldBack = useEffectEvent(holdsBack);
  const askNow = useEffectEvent(() => ask(leave));
  useEffect(
    () => (isOn && isFocused ? guardHistory({ path, holdsBack: () => isHeldBack(), ask: () => askNow() }) : undefined),
    [isOn, isFocused, path],
  );

  return leave;
}
