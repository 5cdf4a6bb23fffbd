/**
 * Runs in the page, before the app, and brings each screen's file after the shared files that it needs. What the address
 * leads to comes at once, beside the app, which then draws it without waiting: `screens` and `parts` are from
 * `screens.mjs`. A screen that was given up once would stay broken, so a lost connection only makes it come later.
 */
export function loadScreens(needs, screens, parts) {
  const loads = new Map();
  const load = (file) => {
    if (!loads.has(file)) {
      const loading = new Promise((resolve, reject) => {
        const script = document.createElement('script');
        script.src = file;
        script.onload = resolve;
        script.onerror = () => reject(new Error(`Loading ${file} failed`));
        document.head.append(script);
      });
      loading.catch(() => loads.delete(file));
      loads.set(file, loading);
    }
    return loads.get(file);
  };
  const fetchAhead = (file) => {
    const link = document.createElement('link');
    Object.assign(link, { rel: 'preload', as: 'script', href: file });
    document.head.append(link);
  };
  const loadScreen = async (file) => {
    if (needs[file] && !loads.has(file)) {
      fetchAhead(file);
      await Promise.all(needs[file].map(load));
    }
    await load(file);
  };

  const address = location.pathname + location.search;
  const leadsTo = ([pattern]) => new RegExp(pattern).test(address);
  for (const [, file] of [...parts.filter(leadsTo), ...screens.filter(leadsTo).slice(0, 1)]) {
    // Should it fail, the app asks for it again.
    loadScreen(file).catch(() => {});
  }

  const untilOnline = () => new Promise((resolve) => addEventListener('online', resolve, { once: true }));
  const wait = (ms) => new Promise((resolve) => setTimeout(resolve, ms));
  // Without one of the files that it starts with the app stays away, so the page begins again.
  const begin = async () => {
    navigator.serviceWorker?.controller?.postMessage({ type: 'broke-off' });
    await (navigator.onLine ? wait(2000) : untilOnline());
    location.reload();
  };
  addEventListener('error', ({ target }) => target.defer && begin(), true);

  /** Gives up only where the file may be gone: a newer build has other names. */
  const insist = async (file, pauses = [500, 1500, 4500]) => {
    try {
      await loadScreen(file);
    } catch (error) {
      if (!navigator.onLine) return untilOnline().then(() => insist(file));
      const [pause, ...later] = pauses;
      if (!pause) throw error;
      return wait(pause).then(() => insist(file, later));
    }
  };
  // The bundler's own loader, which knows nothing of shared files, tries to take this place.
  Object.defineProperty(globalThis, '__loadBundleAsync', { get: () => (file) => insist(file), set() {} });
}
