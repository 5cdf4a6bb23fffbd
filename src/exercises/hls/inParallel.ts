/**
 * Works through a list with at most `limit` items at a time. After a failure no more are begun, and it rejects once the
 * running ones have ended.
 */
export async function inParallel<Item, Result>(
  items: readonly Item[],
  limit: number,
  work: (item: Item, index: number) => Promise<Result>,
): Promise<Result[]> {
  const results: Result[] = [];
  const waiting = items.entries();
  let failure: { reason: unknown } | undefined;
  const workThrough = async () => {
    for (const [index, item] of waiting) {
      if (failure) return;
      try {
        results[index] = await work(item, index);
      } catch (reason) {
        failure ??= { reason };
      }
    }
  };
  await Promise.all(Array.from({ length: limit }, workThrough));
  if (failure) throw failure.reason;
  return results;
}
