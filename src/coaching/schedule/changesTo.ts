/** Only what is other than before: the rest may have been changed on another phone meanwhile. */
export const changesTo = <Changes extends object>(
  before: { [Name in keyof Changes]?: unknown },
  wanted: Changes,
): Partial<Changes> =>
  Object.fromEntries(
    Object.entries(wanted).filter(([name, value]) => value !== before[name as keyof Changes]),
  ) as Partial<Changes>;
