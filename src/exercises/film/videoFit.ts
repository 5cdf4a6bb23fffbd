/** The widest picture that still fills the screen, its width by its height: others would lose too much at their sides. */
const WIDEST_FILLING = 0.75;

export function videoFit(size?: { width: number; height: number }, widest = WIDEST_FILLING): 'cover' | 'contain' {
  if (!size || !(size.width > 0) || !(size.height > 0)) return 'cover';
  return size.width / size.height <= widest ? 'cover' : 'contain';
}
