import { lateComponent } from '../lateComponent';

/** The router asks for every layout when the app starts; only this line of the drawer's then loads. */
export const DrawerLayout = lateComponent(() => import('./DrawerNavigator').then((file) => file.DrawerNavigator));
