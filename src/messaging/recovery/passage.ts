import { keyValue } from '@/native/keyValue';

// Removed with everything else of the person's messages: src/e2ee/device/wipe.ts names it too.
const nameOf = (userId: number) => `@kavel-message-gate-passed-v1:${userId}`;

/** The person has come past the gate on this device. `found` is what the server had said of their vault then. */
export const keepPassage = (userId: number, found: string): Promise<void> =>
  keyValue.setItem(nameOf(userId), found).catch(() => {});

export const forgetPassage = (userId: number): Promise<void> => keyValue.removeItem(nameOf(userId)).catch(() => {});

/** What `keepPassage` was told, else null. */
export const readPassage = (userId: number): Promise<string | null> =>
  keyValue.getItem(nameOf(userId)).catch(() => null);
