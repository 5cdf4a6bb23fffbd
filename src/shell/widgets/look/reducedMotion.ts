import { AccessibilityInfo } from 'react-native';

let isReduced = false;
AccessibilityInfo.isReduceMotionEnabled().then(
  (reduced) => {
    isReduced = reduced;
  },
  () => {},
);
AccessibilityInfo.addEventListener('reduceMotionChanged', (reduced) => {
  isReduced = reduced;
});

/** True where the person asked for less motion: things fade then, and nothing slides or grows. */
export const prefersReducedMotion = (): boolean => isReduced;
