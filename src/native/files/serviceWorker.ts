const TIME_LIMIT = 10_000;

let started: Promise<ServiceWorker> | undefined;

/** Resolves once this page's requests go through public/sw.js. */
export function startServiceWorker(): Promise<ServiceWorker> {
  if (!started) {
    const start = withTimeLimit(takeControl());
    start.catch(() => (started = undefined));
    started = start;
  }
  return started;
}

async function takeControl(): Promise<ServiceWorker> {
  const workers = navigator.serviceWorker;
  if (!workers) throw new Error('Device files need a service worker, which this browser has only for safe addresses');
  const controlled = new Promise((resolve) => workers.addEventListener('controllerchange', resolve, { once: true }));
  await workers.register('/sw.js');
  const { active } = await workers.ready;
  if (!workers.controller) {
    // After a forced reload the page has no worker, although one is running.
    active?.postMessage({ type: 'claim' });
    await controlled;
  }
  return workers.controller ?? active!;
}

function withTimeLimit<Result>(task: Promise<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('The service worker did not start')), TIME_LIMIT);
    task.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
