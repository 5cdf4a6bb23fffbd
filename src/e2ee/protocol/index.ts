// What devices and the service have to agree on, byte for byte. Nothing here knows a platform, keeps a state or draws a
// random number. `protocol.test.ts` holds every text and sealed shape to what has been stored and signed with it.
export * from './bytes';
export * from './canonicalJson';
export * from './deviceTexts';
export * from './envelopes';
export * from './labels';
export * from './linkTexts';
export * from './sealing';
export * from './shapes';
export * from './signatures';
export * from './vaultTexts';
