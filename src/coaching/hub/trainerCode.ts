const PREFIX = 'trenix-coach:';

/** What a trainer's code says. */
export const trainerCodeOf = (username: string): string => PREFIX + username;

/** Null for a code that is something else. */
export const usernameOfCode = (code: string): string | null =>
  code.startsWith(PREFIX) ? code.slice(PREFIX.length) : null;
