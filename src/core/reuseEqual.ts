/** Records whose contents are equal stay the same objects, so that a screen only draws what really changed. */
export function reuseEqual<List extends readonly unknown[]>(shown: List | undefined, next: List): List {
  if (!shown || shown === next) return next;
  const [held, kept] = [new Set(shown), new Set(next)];
  const equals = new Map(shown.filter((item) => !kept.has(item)).map((item) => [JSON.stringify(item), item]));
  const reused = next.map((item) => (held.has(item) ? item : (equals.get(JSON.stringify(item)) ?? item)));
  return reused.length === shown.length && reused.every((item, index) => item === shown[index])
    ? shown
    : (reused as unknown as List);
}
