import { onActionDone } from './state';
import { clientIdOf } from './storage';

/**
 * The server's ids of what this device has made since the app started, by the device's own. Whoever changes or deletes
 * something while it is on its way asks here first: not every server knows a create again by its `clientId`.
 */
const ids = new Map<string, string>();

onActionDone(({ payload }, result) => {
  const clientId = clientIdOf(payload);
  const { id } = Object(result) as { id?: unknown };
  if (clientId && (typeof id === 'string' || typeof id === 'number')) ids.set(clientId, String(id));
});

/** Whether this device has made something that the server calls so. */
export const isMadeHere = (id: string): boolean => [...ids.values()].includes(id);

export const madeId = (clientId: string): string | undefined => ids.get(clientId);
