/** Records whose contents are equal stay the same objects, so that a screen only draws what really changed. */
export function reuseEqual<Item>(shown: readonly Item[] | undefined, next: Item[]): Item[] {
  if (!shown || shown === next) return next;
  const equals = new Map(shown.map((item) => [JSON.stringify(item), item]));
  const reused = next.map((item) => equals.get(JSON.stringify(item)) ?? item);
  return reused.length === shown.length && reused.every((item, index) => item === shown[index])
    ? (shown as Item[])
    : reused;
}
