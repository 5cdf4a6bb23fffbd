import type { EnterSends } from './enterSends.types';

/** A phone's own keyboard has no Shift+Enter: there the key breaks the line. */
export const enterSends: EnterSends = () => undefined;
