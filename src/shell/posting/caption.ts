export const LONGEST_CAPTION = 500;

/** Belongs to the character before it: the second half of one, an accent, a skin tone, what joins or changes an emoji. */
const CONTINUES =
  /^(?:[\udc00-\udfff\u0300-\u036f\u200d\u20e3\ufe00-\ufe0f]|\ud83c[\udffb-\udfff]|\udb40[\udc20-\udc7f])/;
const FLAG_LETTERS = /(?:\ud83c[\udde6-\uddff])*$/;

/** Whether a cut there would leave a part of an emoji. */
function isWithin(text: string, place: number): boolean {
  const [before, after] = [text.slice(0, place), text.slice(place, place + 2)];
  if (before.endsWith('\u200d') || CONTINUES.test(after)) return true;
  // Two letters make a flag, and several flags may stand in a row.
  return /^\ud83c[\udde6-\uddff]/.test(after) && FLAG_LETTERS.exec(before)![0].length % 4 !== 0;
}

/** As much as a caption may have, with whole emoji at its end. The phone's engine has no `Intl.Segmenter`. */
export function cutCaption(text: string): string {
  if (text.length <= LONGEST_CAPTION) return text;
  let end = LONGEST_CAPTION;
  while (end > 0 && isWithin(text, end)) end -= 1;
  return text.slice(0, end);
}
