/** "race week" is "Race Week". */
export const capitalized = (text: string): string => text.replace(/(^|\s)\S/g, (letter) => letter.toUpperCase());
