export type ImpactStrength = 'light' | 'medium' | 'heavy';

/** Each may throw or reject where the device can't vibrate. */
export interface Haptics {
  impact(strength: ImpactStrength): Promise<void>;
  success(): Promise<void>;
  warning(): Promise<void>;
  selection(): Promise<void>;
}
