/** Asks once whether notifications may be shown, and gives the answer. Never rejects. */
export type RequestNotificationPermission = () => Promise<boolean>;

/**
 * For what the app does by itself, without having been asked for it. A phone asks at once. A browser does so only after a
 * touch, and nobody likes to be asked by a page they have just opened: it waits for `goodMoment`, if need be for ever.
 */
export type AwaitNotificationPermission = (goodMoment: Promise<unknown>) => Promise<boolean>;
