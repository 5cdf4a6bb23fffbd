import { getRandomValues } from 'expo-crypto';

import type { RandomBytes } from './types';

// `getRandomBytes` of the same package falls back to guessable numbers in a debugger.
export const randomBytes = ((count: number) => getRandomValues(new Uint8Array(count))) satisfies RandomBytes;
