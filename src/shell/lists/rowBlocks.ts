/** Rows of a long list whose distance is watched together: the browser looks at each watched element in every frame. */
export interface RowBlock<Item> {
  /** Of its oldest row. */
  key: string;
  /** Newest first. */
  items: readonly Item[];
}

/**
 * Parts a list into blocks of `size` rows and more. Those of `before` stay as they are wherever rows join: the newest one grows until it is worth
 * parting, and older rows begin blocks of their own.
 */
export function rowBlocks<Item>(
  data: readonly Item[],
  keyOf: (item: Item) => string,
  before: readonly RowBlock<Item>[],
  size: number,
): RowBlock<Item>[] {
  const known = new Map(before.map((block) => [block.key, block]));
  const blocks: RowBlock<Item>[] = [];
  let next = 0;
  const takeUntil = (end: number) => {
    const items = data.slice(next, end);
    const key = keyOf(items.at(-1)!);
    const held = known.get(key);
    const isSame = held?.items.length === items.length && held.items.every((item, index) => item === items[index]);
    blocks.push(isSame ? held : { key, items });
    next = end;
  };
  data.forEach((item, index) => {
    if (!known.has(keyOf(item)) && index < data.length - 1) return;
    while (index + 1 - next > 2 * size) takeUntil(next + size);
    takeUntil(index + 1);
  });
  return blocks;
}

/** The blocks as far as their first `count` rows go. Whole ones stay the same. */
export function firstRows<Item>(blocks: readonly RowBlock<Item>[], count: number): RowBlock<Item>[] {
  let left = count;
  return blocks.flatMap((block) => {
    const items = left < block.items.length ? block.items.slice(0, Math.max(0, left)) : block.items;
    left -= items.length;
    return items.length === 0 ? [] : items === block.items ? block : { ...block, items };
  });
}
