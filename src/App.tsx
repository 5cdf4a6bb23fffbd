import { ExpoRoot } from 'expo-router';
import { ctx as routeFiles } from 'expo-router/_ctx';

import { lateComponent } from '@/shell/lateComponent';

/**
 * Gives the router what a file below routes/ exports. In the browser a screen's file comes when the screen is first
 * opened; a phone has them all.
 */
function openRoute(file: string) {
  const asked = routeFiles(file);
  // What the bundler's import() gives beside its promise: the file itself when it is there already.
  const route = asked._result ?? asked;
  return route instanceof Promise ? { default: lateComponent(() => route.then((screen) => screen.default)) } : route;
}

const routes = Object.assign(openRoute, routeFiles);

export function App() {
  return <ExpoRoot context={routes} />;
}
