/*
 * Draws what subsystems have put in the registries and links notifications to the router.
 * `Companions` notes the current path in a module variable, from which the single `openRoute`
 * reads it when called, so a change of path needs no new function.
 */
import { useEffect } from 'react';
import { router, usePathname } from 'expo-router';

import { createPushRouteOpener } from '../pushRoutes';
import { banners, companions, conversations } from '../registry';
import { useSession } from '../useSession';

let currentPath = '/';

/** The same for the whole run of the app, so that no companion starts again because of it. */
const openRoute = createPushRouteOpener({
  currentPath: () => currentPath,
  // Only the first entry to join is asked; before one has, no conversation counts as open.
  activeConversationId: () => conversations.all()[0]?.activeId() ?? null,
  markRead: (id) => conversations.all()[0]?.markRead(id),
  go: (how, route) => router[how](route),
});

/** What subsystems run beside every screen. */
export function Companions() {
  const all = companions.useAll();
  const session = useSession();
  const path = usePathname();
  useEffect(() => {
    currentPath = path;
  }, [path]);
  // Index keys hold because the registry only appends, so a newcomer never shifts the others.
  return all.map((Companion, index) => <Companion key={index} {...session} openRoute={openRoute} />);
}

export function Banners({ place }: { place: 'above' | 'over' }) {
  const all = banners.useAll();
  const { isLoggedIn, isAuthLoading, viewerUserId } = useSession();
  const enabled = !isAuthLoading && isLoggedIn && viewerUserId !== null;
  return all
    .filter((banner) => banner.place === place)
    .map(({ Banner }, index) => <Banner key={index} enabled={enabled} viewerUserId={viewerUserId} />);
}
