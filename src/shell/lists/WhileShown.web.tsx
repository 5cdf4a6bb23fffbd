import { Activity, use, useEffect, useState, type ReactNode } from 'react';
import { NavigationContext, useIsFocused } from 'expo-router/react-navigation';

/**
 * In the browser, a screen that is covered stays in the page without a size. A list that measured itself there would
 * draw all its rows and forget its place, so it rests until the screen shows again.
 */
export function WhileShown({ children }: { children: ReactNode }) {
  return use(NavigationContext) ? <RestingWhenCovered>{children}</RestingWhenCovered> : children;
}

/**
 * A resting list keeps the rows that it knows. Were they fewer when it wakes, it would look for its place among rows
 * that are gone, and fail: so it first wakes with the old ones, and gets the new ones after that.
 */
function RestingWhenCovered({ children }: { children: ReactNode }) {
  const isShown = useIsFocused();
  const [isAwake, setIsAwake] = useState(isShown);
  const isCurrent = isShown && isAwake;
  const [drawn, setDrawn] = useState(children);
  if (isCurrent && drawn !== children) setDrawn(children);
  return (
    <Activity mode={isShown ? 'visible' : 'hidden'}>
      {isCurrent ? children : drawn}
      <Waking onChange={setIsAwake} />
    </Activity>
  );
}

/** Tells when everything before it has woken, or rests again. */
function Waking({ onChange }: { onChange(isAwake: boolean): void }) {
  useEffect(() => {
    onChange(true);
    return () => onChange(false);
  }, [onChange]);
  return null;
}
