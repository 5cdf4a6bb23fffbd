import { Activity, use, type ReactNode } from 'react';
import { NavigationContext, useIsFocused } from 'expo-router/react-navigation';

/**
 * In the browser, a screen that is covered stays in the page without a size. A list that measured itself there would
 * draw all its rows and forget its place, so it rests until the screen shows again.
 */
export function WhileShown({ children }: { children: ReactNode }) {
  return use(NavigationContext) ? <RestingWhenCovered>{children}</RestingWhenCovered> : children;
}

function RestingWhenCovered({ children }: { children: ReactNode }) {
  return <Activity mode={useIsFocused() ? 'visible' : 'hidden'}>{children}</Activity>;
}
