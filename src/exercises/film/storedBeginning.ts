/** How much of a film is stored on the device: enough to begin with, while the rest comes over the network. */
export const STORED_BEGINNING = { segmentLimit: 1, variantLimit: 3, variantConcurrency: 2 } as const;
