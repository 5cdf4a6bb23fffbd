import { ExpoRoot } from 'expo-router';
import { ctx as routeFiles } from 'expo-router/_ctx';
import 'expo-router/build/fast-refresh';

import { loadsFirst } from '../firstScreen';
import { lateComponent } from '../lateComponent';
import { openInNewestBuild } from './newestBuild';
import { ScreenOnItsWay } from './ScreenOnItsWay';

/**
 * Gives the router a file below routes/, or a stand-in for its screen while the file is still to come. Of such a file the
 * router sees the default export only.
 */
function openRoute(file: string) {
  const asked = routeFiles(file);
  // Beside its promise, import() gives the file itself when that is there already.
  const route = asked._result ?? asked;
  if (!(route instanceof Promise)) return route;
  loadsFirst(route);
  return { default: lateComponent(() => route.then((screen) => screen.default, openInNewestBuild), ScreenOnItsWay) };
}

const routes = Object.assign(openRoute, routeFiles);

export function BrowserApp() {
  return <ExpoRoot context={routes} />;
}
