const PREFIX = 'escaped.';

/**
 * The phone's key store takes only letters, digits, ".", "-" and "_" in a name. Names made of these stay as they are;
 * the others are written out under a prefix of their own, so that no two names ever meet.
 */
export function keyStoreName(name: string): string {
  if (/^[\w.-]+$/.test(name) && !name.startsWith(PREFIX)) return name;
  return PREFIX + name.replace(/[^A-Za-z0-9.-]/g, (unit) => `_${unit.charCodeAt(0).toString(16)}_`);
}
