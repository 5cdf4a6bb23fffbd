/*
 * Checks that a protected path covers itself and what follows a slash, but not longer names such
 * as /messages-tab, nor a missing path.
 */
import { isProtectedPath } from './protectedPaths';

test.each([
  ['/messages', true],
  ['/messages/42', true],
  ['/settings/message-recovery/link/7', true],
  ['/auth/onboarding', true],
  ['/messages-tab', false],
  ['/notesx', false],
  ['/profile', false],
  ['/auth/login', false],
  ['/', false],
  ['', false],
  [undefined, false],
])('%s needs a signed-in user: %s', (path, expected) => {
  expect(isProtectedPath(path)).toBe(expected);
});
