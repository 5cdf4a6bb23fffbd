export interface OwnerPrompt {
  title: string;
  subtitle: string;
  description: string;
  cancelLabel: string;
  /** Leads from a fingerprint or a face to the device's own code. */
  fallbackLabel: string;
}

/** "no lock": anybody who holds the device could confirm. */
export type OwnerAnswer = 'confirmed' | 'cancelled' | 'failed' | 'no lock';

export interface DeviceOwner {
  /** Asks for the device's screen lock. `askOtherwise` does it where there is none that an app could ask for. */
  confirm(prompt: OwnerPrompt, askOtherwise: (prompt: OwnerPrompt) => Promise<OwnerAnswer>): Promise<OwnerAnswer>;
}
