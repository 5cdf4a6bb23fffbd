/** The notification that stands while a run is tracked in the background. */
export interface RunNotification {
  /** True when it shows. `body` may have several lines; `elapsedS` is moving time. */
  update(title: string, body: string, elapsedS: number, isRunning: boolean): boolean | Promise<boolean>;
}

/** Null where the phone has none. */
export type MaybeRunNotification = RunNotification | null;
