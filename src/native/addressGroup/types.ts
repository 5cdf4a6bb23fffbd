/**
 * Two groups of screens can serve the same path, and the browser's address doesn't name the group. Told of it here,
 * a page that is loaded again opens in the group that it was in. Phones have no addresses to load again.
 */
export type RememberAddressGroup = (path: string, group: string | undefined) => void;
