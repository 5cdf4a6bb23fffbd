/** Where the phone is, as its location service says it. */
export interface Fix {
  coords: {
    latitude: number;
    longitude: number;
    /** Metres; each of the following may be unknown. */
    accuracy?: number | null;
    altitude?: number | null;
    altitudeAccuracy?: number | null;
    /** Metres a second; below 0 where the phone doesn't know. */
    speed?: number | null;
  };
  /** Milliseconds since 1970. */
  timestamp: number;
}

export type TakeFix = (fix: Fix) => void;

/** While the app is in the background, the phone shows that it is located. */
export interface LocationNotice {
  title: string;
  body: string;
  color: string;
}

/** "rough" is the part of the town, enough for its weather. A run needs "exact", which a phone lets people keep back. */
export type Precision = 'rough' | 'exact';

export interface LocationService {
  hasPermission(precision: Precision): Promise<boolean>;
  /** Asks the person where the phone still lets us ask. */
  requestPermission(precision: Precision): Promise<boolean>;
  /**
   * Somebody who refused wants to allow it after all: asks, or leads to the phone's settings once it no longer asks. What
   * is chosen there shows in `hasPermission` when the app is in front again.
   */
  allow(precision: Precision): Promise<boolean>;
  /** Roughly where the phone is, by what it knows already if it can. Rejects when it can't tell; may take long. */
  find(): Promise<Fix>;
  /**
   * A fix every two seconds while the app is in front; "high" is good enough for looking at it, "best" is for measuring.
   * Gives what ends it; rejects when it can't start. What goes wrong later only leaves a gap.
   */
  watch(accuracy: 'high' | 'best', onFix: TakeFix): Promise<() => void>;

  /** Whether fixes can also come while the app isn't in front. May ask the person to switch the phone's location on. */
  isBackgroundAvailable(): Promise<boolean>;
  /** The phone may start the app without a screen to hand it fixes, so every task has to be known from the start. */
  defineTask(task: string, onFix: TakeFix): void;
  startTask(task: string, notice: LocationNotice): Promise<void>;
  stopTask(task: string): Promise<void>;
}
