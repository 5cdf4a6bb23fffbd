/** Asks once whether notifications may be shown; resolves whatever the answer. */
export type RequestNotificationPermission = () => Promise<void>;
