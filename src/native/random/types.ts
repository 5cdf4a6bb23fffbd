/** From the secure source; throws when there is none. */
export type RandomBytes = (count: number) => Uint8Array;
