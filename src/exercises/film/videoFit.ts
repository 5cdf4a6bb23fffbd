/** The widest picture that still fills the screen; wider ones would lose too much at their sides. */
const WIDEST_FILLING = 0.75;

export function videoFit(size?: { width: number; height: number }): 'cover' | 'contain' {
  if (!size || !(size.width > 0) || !(size.height > 0)) return 'cover';
  return size.width / size.height <= WIDEST_FILLING ? 'cover' : 'contain';
}
