/**
 * Runs in the page, before the app. The bundler's own loader brings a screen's file; this has it wait for the shared
 * files that the screen needs. They run in their given order, so that nothing is there without what it builds on.
 */
export function loadSharedCode(needs) {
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

  let loadScreen;
  Object.defineProperty(globalThis, '__loadBundleAsync', {
    get: () => loadScreen,
    set(loadFile) {
      loadScreen = async (screen) => {
        if (needs[screen]) {
          fetchEarly(screen);
          await Promise.all(needs[screen].map(load));
        }
        return loadFile(screen);
      };
    },
  });
}
