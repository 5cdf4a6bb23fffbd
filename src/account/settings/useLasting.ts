import { useEffect, useState } from 'react';

const MOMENT_MS = 300;

/** True once `isOn` has lasted a moment: what is over sooner would only make the screen flicker. */
export function useLasting(isOn: boolean): boolean {
  const [hasLasted, setHasLasted] = useState(false);
  useEffect(() => {
    if (!isOn) return;
    const timer = setTimeout(() => setHasLasted(true), MOMENT_MS);
    return () => {
      clearTimeout(timer);
      setHasLasted(false);
    };
  }, [isOn]);
  return isOn && hasLasted;
}
