/*
 * Does nothing here, but keeps the signature that callers share with the browser.
 */
import type { RememberAddressGroup } from './types';

export const rememberAddressGroup = ((_path: string, _group: string | undefined) => {}) satisfies RememberAddressGroup;
