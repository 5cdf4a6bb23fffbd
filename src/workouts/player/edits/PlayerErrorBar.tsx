/** Says at the bottom what couldn't be saved. */
export function PlayerErrorBar() {
  return null;
}
