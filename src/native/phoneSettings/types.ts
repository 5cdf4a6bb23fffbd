/** Where somebody can allow what they have refused: once refused for good, no phone asks again. */
export interface PhoneSettings {
  /** What this app may do. */
  openForApp(): Promise<void>;
  /** What it may read of the phone's health platform, which has settings of its own. */
  openForHealth(): Promise<void>;
}

/** Null in a browser: no page can open its settings. */
export type MaybePhoneSettings = PhoneSettings | null;
