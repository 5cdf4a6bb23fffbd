/** The library loads when something is stored for the first time: no screen needs it to show itself. */
export const sha256Hex = async (text: string): Promise<string> => (await import('./hashOf')).hashOf(text);
