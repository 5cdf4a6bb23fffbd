import { inTurn } from '@/core/inTurn';
import { viewerAtStart } from '@/core/session/viewerCaches';
import { getActiveViewerScope } from '@/core/session/viewer';
import { keyValue } from '@/native/keyValue';

/** What the device keeps for one account at a time. Whose it is stands beside it: for anybody else it doesn't exist. */
export function createOwnedCopy(key: string, ownerKey: string) {
  /** Earlier versions named nobody. Whose it is gets written down before somebody else signs in. */
  async function findOwner(): Promise<string | null> {
    const owner = await keyValue.getItem(ownerKey);
    if (owner !== null || (await keyValue.getItem(key)) === null) return owner;
    const former = await viewerAtStart;
    if (former !== null) await keyValue.setItem(ownerKey, former);
    return former;
  }

  return {
    /** Null when there is none, or it can't be read. */
    async read(): Promise<string | null> {
      const viewer = getActiveViewerScope();
      try {
        return await inTurn(key, async () => ((await findOwner()) === viewer ? keyValue.getItem(key) : null));
      } catch {
        return null;
      }
    },

    /** What can't be written is forgotten at the next start. */
    async write(text: string): Promise<void> {
      const viewer = getActiveViewerScope();
      try {
        await inTurn(key, async () => {
          // In this order, so that it is never taken for somebody else's. The viewer's own stays until the new one is there:
          // the app may be closed in between.
          if ((await findOwner()) !== viewer) {
            await keyValue.removeItem(key);
            await keyValue.setItem(ownerKey, viewer);
          }
          await keyValue.setItem(key, text);
        });
      } catch {
        // It still holds until the app ends.
      }
    },
  };
}
