/** The profile keeps all sports of a person in one text. */
export const sportsOf = (primarySport: string): string[] =>
  primarySport
    .split(',')
    .map((sport) => sport.trim())
    .filter(Boolean);
