/** A code to be copied by hand breaks between its groups. Left to itself, Firefox breaks it inside of them. */
export const breakable = (code: string): string => code.replace(/-/g, '-\u200B');
