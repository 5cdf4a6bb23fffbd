import { isUnanswered } from './apiRequest';
import { persist } from './persist';

/**
 * For changes that a server refuses to make twice, or would make once more. After a failure nobody knows whether that try,
 * or another phone, has made the change. So `isMade` asks the server before anybody hears of the failure, and before the
 * next try.
 *
 *     const changeOnce = createChangeOnce();
 *     await changeOnce(`accept ${id}`, { change: () => client.post(path), isMade: async () => !(await findRequest(id)) });
 *
 * What makes a record goes through `createOnce`, which gives that record.
 */
export function createChangeOnce() {
  const failed = new Set<string>();

  return (
    name: string,
    { change, isMade }: { change: () => Promise<unknown>; isMade: () => Promise<boolean> },
  ): Promise<void> =>
    persist(async () => {
      if (!(failed.has(name) && (await isMade()))) {
        try {
          await change();
        } catch (error) {
          failed.add(name);
          // `persist` comes back at once when an answer got lost, and asks then.
          if (isUnanswered(error) || !(await isMade().catch(() => false))) throw error;
        }
      }
      failed.delete(name);
    });
}
