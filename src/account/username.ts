const SHORTEST_USERNAME = 4;

/** The name as it is checked and sent. */
export const normalizeUsername = (typed: string): string => typed.trim().toLowerCase();

/** What is wrong with a normalised name; empty when nothing is, or when there is none yet. */
export function usernameMessage(username: string): string {
  if (username === '') return '';
  if (username.length < SHORTEST_USERNAME) return `Username must be at least ${SHORTEST_USERNAME} characters.`;
  if (/[^a-z0-9_]/.test(username)) return 'Use lowercase letters, numbers, and underscores.';
  if (/^_|_$/.test(username)) return 'Username cannot start or end with an underscore.';
  if (username.includes('__')) return 'Username cannot contain consecutive underscores.';
  return '';
}
