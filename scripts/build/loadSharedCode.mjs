/**
 * Runs in the page, before the app. The bundler's own loader brings a screen's file; this has it wait for the shared
 * files that the screen needs. They run in their given order, so that nothing is there without what it builds on.
 * A screen that was given up once would stay broken, so a lost connection only makes it come later. What the address
 * leads to is fetched beside the app: `screens` and `parts` are from `screens.mjs`.
 */
export function loadSharedCode(needs, screens, parts) {
  const loads = new Map();
  const load = (file) => {
    if (!loads.has(file)) {
      const loading = new Promise((resolve, reject) => {
        const script = document.createElement('script');
        script.src = file;
        script.async = false;
        script.onload = resolve;
        script.onerror = () => reject(new Error(`Loading ${file} failed`));
        document.head.append(script);
      });
      loading.catch(() => loads.delete(file));
      loads.set(file, loading);
    }
    return loads.get(file);
  };
  const fetchEarly = (file) => {
    const link = document.createElement('link');
    Object.assign(link, { rel: 'preload', as: 'script', href: file });
    document.head.append(link);
  };

  const address = location.pathname + location.search;
  const leadsTo = ([pattern]) => new RegExp(pattern).test(address);
  for (const [, file] of [screens.find(leadsTo) ?? [], ...parts.filter(leadsTo)]) {
    if (file) [...(needs[file] ?? []), file].forEach(fetchEarly);
  }

  const untilOnline = () => new Promise((resolve) => addEventListener('online', resolve, { once: true }));
  const wait = (ms) => new Promise((resolve) => setTimeout(resolve, ms));
  /** Gives up only where the file may be gone: a newer build has other names. */
  const insist = async (loadAll, pauses = [500, 1500, 4500]) => {
    try {
      return await loadAll();
    } catch (error) {
      if (!navigator.onLine) return untilOnline().then(() => insist(loadAll));
      const [pause, ...later] = pauses;
      if (!pause) throw error;
      return wait(pause).then(() => insist(loadAll, later));
    }
  };

  let loadScreen;
  Object.defineProperty(globalThis, '__loadBundleAsync', {
    get: () => loadScreen,
    set(loadFile) {
      loadScreen = (screen) =>
        insist(async () => {
          if (needs[screen]) {
            fetchEarly(screen);
            await Promise.all(needs[screen].map(load));
          }
          return loadFile(screen);
        });
    },
  });
}
