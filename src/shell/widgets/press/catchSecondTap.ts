import type { GestureResponderEvent } from 'react-native';

import { DOUBLE_TAP_MS } from '../../useIsSettling';

/** Two taps of one finger lie closer together. */
const REACH = 32;

let last = { x: 0, y: 0 };
let changedAt = 0;

/** Every press of a touchable. */
export function noteTap({ pageX, pageY }: GestureResponderEvent['nativeEvent']): void {
  last = { x: pageX, y: pageY };
}

export const isSecondTap = ({ pageX, pageY }: GestureResponderEvent['nativeEvent']): boolean =>
  Date.now() - changedAt < DOUBLE_TAP_MS && Math.hypot(pageX - last.x, pageY - last.y) < REACH;

/** A phone's touchables ask `isSecondTap` themselves. */
export function catchSecondTap(): void {
  changedAt = Date.now();
}

export const coverLastTap = catchSecondTap;
