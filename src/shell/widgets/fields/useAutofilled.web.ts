import { useEffect, useState, type RefObject } from 'react';
import type { TextInput } from 'react-native';

import { addPageStyle } from '../look/addPageStyle';

// An animation that changes nothing: its start is the only sign of a state that otherwise only styles know.
addPageStyle(`
@keyframes autofilled{from{}}
@keyframes not-autofilled{from{}}
input:-webkit-autofill{animation:autofilled 1ms}
input:not(:-webkit-autofill){animation:not-autofilled 1ms}
`);

/** A browser shows a remembered password at once, but tells its value only after the first touch. */
export function useAutofilled(input: RefObject<TextInput | null>): boolean {
  const [isAutofilled, setIsAutofilled] = useState(false);
  useEffect(() => {
    const element = input.current as unknown as HTMLElement;
    const onStart = ({ animationName }: AnimationEvent) => {
      if (animationName === 'autofilled') setIsAutofilled(true);
      if (animationName === 'not-autofilled') setIsAutofilled(false);
    };
    element.addEventListener('animationstart', onStart);
    return () => element.removeEventListener('animationstart', onStart);
  }, [input]);
  return isAutofilled;
}
