/** What only a signed-in user may open. Paths as the router gives them, without groups. */
export const PROTECTED_PATHS = [
  '/auth/onboarding',
  '/exercises/add',
  '/notifications',
  '/messages',
  '/notes',
  '/feedback',
  '/profile/privacy',
  '/settings/message-recovery',
];

export const isProtectedPath = (path: string | null | undefined): boolean =>
  PROTECTED_PATHS.some((prefix) => path === prefix || path?.startsWith(`${prefix}/`));
