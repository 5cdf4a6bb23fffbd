// Where the key store and the key-value store keep what belongs to a user's encrypted messages. The two names of the
// device id are in core/installation.ts, since push messages need them too.

// In the key store, each followed by the user id.
export const PICKLE_KEY = 'messageE2eePickleKey:';
export const SELF_KEY = 'messageE2eeSelfKey:';
export const NOTIFICATION_KEY = 'messageE2eeNotificationKey:';
/** Whose notification key opens the previews that come to this installation. */
export const ACTIVE_USER = 'messageE2eeActiveUser';

// In the key-value store, each followed by the user id.
export const LEGACY_ACCOUNT = '@message-e2ee-account:';
export const LEGACY_SESSIONS = '@message-e2ee-sessions:';
export const CONTENT_KEY = '@message-e2ee-content-key:';
export const SESSION_REPAIR = '@message-e2ee-session-repair:';
export const COMPLETED_REPAIR = '@message-e2ee-session-repair-completed:';
export const NAMED_DEVICES = '@message-e2ee-named-devices:';
export const SAFETY_SEEN = '@message-e2ee-safety-seen:';
export const SAFETY_VERIFIED = '@message-e2ee-safety-verified:';
export const RECOVERY_UNLOCKED = '@message-e2ee-recovery-unlocked:';
export const RECOVERY_TRUST_ANCHOR = '@message-e2ee-recovery-trust-anchor:';
export const RECOVERY_BACKFILL_CURSOR = '@message-e2ee-recovery-backfill-cursor:';
export const RECOVERY_BACKFILL_INCOMPLETE = '@message-e2ee-recovery-backfill-incomplete:';
export const RECOVERY_PREPARED_SETUP = '@message-e2ee-recovery-prepared-setup:';
export const RECOVERY_PREPARED_ROTATION = '@message-e2ee-recovery-prepared-rotation:';
export const RECOVERY_UNSAVED_CODE = '@message-e2ee-recovery-unsaved-code:';
export const RECOVERY_DEVICE_LINK = '@message-e2ee-recovery-device-link:';

/** What runs `alone` under this name makes or looks for what is kept here. */
export const preparing = (userId: number): string => `prepare:${userId}`;

export const keyFor = (prefix: string, id: string | number): string => `${prefix}${id}`;

/** The session engine's account of a user on this installation. */
export const nativeOlmAccountId = (userId: number, installationId: string): string => `${userId}:${installationId}`;
export const nativeOlmRemovalMarkerKey = (accountId: string): string => `@message-e2ee-olm-removal:v1:${accountId}`;
