import { lazy } from 'react';

const DrawerNavigator = lazy(() => import('./DrawerNavigator').then((file) => ({ default: file.DrawerNavigator })));

/** The router asks for every layout when the app starts; only this line of the drawer's then loads. */
export function DrawerLayout() {
  return <DrawerNavigator />;
}
