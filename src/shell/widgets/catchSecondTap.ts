/** A browser changes its screens at once, under the finger. A phone slides them in. */
export function catchSecondTap(): void {}
