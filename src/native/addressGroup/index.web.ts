import type { RememberAddressGroup } from './types';

const PREFIX = 'group:';

/** A browser may be set to keep nothing; then only the group is lost. */
function tryTo<Result>(access: () => Result): Result | undefined {
  try {
    return access();
  } catch {
    return undefined;
  }
}

// Runs as this file loads: the router reads the address when its own files do.
const group = tryTo(() => sessionStorage.getItem(PREFIX + location.pathname));
if (group) history.replaceState(history.state, '', `/${group}${location.pathname}${location.search}`);

export const rememberAddressGroup = ((path: string, group: string | undefined) => {
  tryTo(() => sessionStorage.setItem(PREFIX + path, group?.startsWith('(') ? group : ''));
}) satisfies RememberAddressGroup;
