/** Runs what gives somebody other targets, which then also stand in place of what they have typed. */
export type ReplaceTargets = (work: () => Promise<void>) => Promise<void>;
