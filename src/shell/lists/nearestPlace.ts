/** What lies nearest to the part of a list that is in sight, and how many pixels above or below that. */
export function nearestPlace<Placed extends { place: HTMLElement }>(
  sight: DOMRect,
  things: Iterable<Placed>,
): { thing: Placed; distance: number } | undefined {
  let nearest: { thing: Placed; distance: number } | undefined;
  for (const thing of things) {
    const { top, bottom } = thing.place.getBoundingClientRect();
    const distance = Math.max(top - sight.bottom, sight.top - bottom, 0);
    if (!nearest || distance < nearest.distance) nearest = { thing, distance };
  }
  return nearest;
}
