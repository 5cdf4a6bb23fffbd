/** A browser changes its screens at once, under the finger. A phone slides them in. */
export function catchSecondTap(): void {}

/** A phone's touchables ask `useTapGuard` themselves. */
export function coverLastTap(): void {}
