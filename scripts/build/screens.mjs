/** What an address needs beside the screen of that path. The name is the source file's. */
const parts = [
  { name: '_layout', address: '' },
  { name: 'live_feed', address: '^/([?]|$)' },
  { name: 'activity', address: '^/workouts/live_feed(_tab)?[?].*segment=activity' },
];

/** "./(tabs)/users/[username]/index.tsx" is the screen of every address that `^/users/[^/]+$` fits. */
const addressOf = (route) =>
  `^/${route
    .replace(/^\.\/|\.tsx$/g, '')
    .split('/')
    .filter((step) => !step.startsWith('(') && step !== 'index')
    .map((step) => (step.startsWith('[') ? '[^/]+' : step))
    .join('/')}/?([?]|$)`;

const isFrame = (route) => /\/(_layout|\+[\w-]+)\.tsx$/.test(route);

/**
 * Which file brings the screen of an address, in the order in which to look: `[address, file]`, and the same for what
 * some screens need besides. `modules` are those of the first file, which names all routes.
 */
export function findScreens(modules) {
  const loads = modules.flatMap((module) => module.loads);
  const routes = modules.find(({ code }) => code.includes('"./_layout.tsx":{'));
  if (!routes) return [];
  const targets = JSON.parse(/,(\{"0":.*\})\);\s*$/.exec(routes.code)[1]);
  const found = [...routes.code.matchAll(/"(\.\/[^"]+)":\{[^}]*?\(d\[(\d+)\],/g)]
    .filter(([, route]) => !isFrame(route))
    .map(([, route, place]) => [addressOf(route), loads.find(({ id }) => id === targets[place])?.file])
    .filter(([, file]) => file);
  // A name comes before whatever could stand in its place.
  const isOpen = ([address]) => Number(address.includes('[^/]+'));
  return found.sort((a, b) => isOpen(a) - isOpen(b));
}

export const findParts = (files) =>
  parts.flatMap(({ name, address }) =>
    files.filter((file) => file.includes(`/${name}-`)).map((file) => [address, file]),
  );
