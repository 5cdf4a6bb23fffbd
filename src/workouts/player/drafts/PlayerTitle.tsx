/** The title in the header, with the field and the button that change it. */
export function PlayerTitle() {
  return null;
}
