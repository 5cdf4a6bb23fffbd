export interface Clock {
  /** Where the person is: "Europe/Berlin". Missing where the device doesn't say. */
  timeZone(): string | undefined;
  /** Whether 9:05 PM is 21:05 here. */
  countsTo24(): boolean;
}
