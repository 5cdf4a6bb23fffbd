/** Where the person is: "Europe/Berlin". Missing where the device doesn't say. */
export type FindTimeZone = () => string | undefined;
