/**
 * Android knows notifications by numbers, and the library makes its number of a text: the one that Java gives as the
 * text's hash. This is a text for a given number, so that one notification can take another one's place.
 */
export function idWithNumber(number: number): string {
  const last = (number % 31) + 31;
  return String.fromCharCode((number - last) / 31, last);
}
