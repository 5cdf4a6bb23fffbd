/** A setup that was broken off waits for its first password. Whoever has lost that one may give it up. */
export const isOtherSetupPassword = (error: unknown): boolean =>
  (Object(error) as { code?: unknown }).code === 'message_recovery_setup_password_changed';

export const USE_TYPED_PASSWORD = 'Use this instead';
