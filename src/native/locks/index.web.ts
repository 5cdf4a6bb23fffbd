/*
 * Leaves the queue to the browser's Web Locks, which hold across all tabs of one origin.
 */
import type { InLock } from './types';

export const inLock: InLock = (name, work, signal) => navigator.locks.request(name, signal ? { signal } : {}, work);
