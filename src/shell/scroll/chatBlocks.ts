/** Rows of a chat that are drawn, and give way, together. */
export interface ChatBlock<Item> {
  /** Of its oldest row. */
  key: string;
  /** Newest first. */
  items: readonly Item[];
}

const SIZE = 16;

/**
 * Parts a chat into blocks. Those of `before` stay as they are wherever rows join: the newest one grows until it is worth
 * parting, and older rows begin blocks of their own.
 */
export function chatBlocks<Item>(
  data: readonly Item[],
  keyOf: (item: Item) => string,
  before: readonly ChatBlock<Item>[],
): ChatBlock<Item>[] {
  const known = new Map(before.map((block) => [block.key, block]));
  const blocks: ChatBlock<Item>[] = [];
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
    while (index + 1 - next > 2 * SIZE) takeUntil(next + SIZE);
    takeUntil(index + 1);
  });
  return blocks;
}
