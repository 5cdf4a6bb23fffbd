// The service worker has three tasks, and leaves every other request alone:
// - it shows the files that the app keeps on the device, under /device/…;
// - it keeps a whole build of the app, so that every screen opens without reception;
// - it tells the app what people do with its notifications.

const PAGE = '/index.html';
/** How long a page may take to arrive before the kept one is shown. */
const PAGE_TIME_LIMIT = 1000;
/** How long the kept one is shown at once after the newest could not start. */
const POOR_LINE_MS = 60_000;

const TYPES = {
  gif: 'image/gif',
  jpeg: 'image/jpeg',
  jpg: 'image/jpeg',
  json: 'application/json',
  m3u8: 'application/vnd.apple.mpegurl',
  m4a: 'audio/mp4',
  m4s: 'video/iso.segment',
  mov: 'video/quicktime',
  mp3: 'audio/mpeg',
  mp4: 'video/mp4',
  png: 'image/png',
  svg: 'image/svg+xml',
  ts: 'video/mp2t',
  webm: 'video/webm',
  webp: 'image/webp',
};

self.addEventListener('install', () => self.skipWaiting());
self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()));

self.addEventListener('message', (event) => {
  if (event.data.type === 'claim') event.waitUntil(self.clients.claim());
  if (event.data.type === 'broke-off') brokeOffAt = Date.now();
  if (event.data.type === 'keep-build') event.waitUntil(keepBuild(event.source, event.data.scripts));
});

self.addEventListener('fetch', (event) => {
  const { request } = event;
  const { origin, pathname } = new URL(request.url);
  if (origin !== self.location.origin || /^\/(api|media)\//.test(pathname)) return;
  if (pathname.startsWith('/device/')) event.respondWith(showDeviceFile(pathname, request));
  else if (request.method !== 'GET') return;
  else if (request.mode === 'navigate') event.respondWith(showPage(request));
  else if (/\.\w+$/.test(pathname)) event.respondWith(showBuildFile(request));
});

// ── Device files ──

async function showDeviceFile(pathname, request) {
  const file = (await findInFileSystem(pathname)) ?? (await findInFileCache(request.url));
  if (!file) return new Response(null, { status: 404 });
  const type = TYPES[pathname.split('.').pop().toLowerCase()] ?? 'application/octet-stream';
  // A picture that came from elsewhere must not run as a page of this app when it is opened by itself.
  const headers = { 'content-type': type, 'cache-control': 'no-store', 'content-security-policy': 'sandbox' };
  return answerWith(file, request, headers);
}

async function findInFileSystem(pathname) {
  try {
    const path = pathname.split('/').filter(Boolean).map(decodeURIComponent);
    const name = path.pop();
    return await (await (await openFolder(path)).getFileHandle(name)).getFile();
  } catch {
    return undefined;
  }
}

/** Where the browser has no file system: see src/native/files/fileCache.ts. */
async function findInFileCache(url) {
  const kept = await caches.match(url, { cacheName: 'device-files' });
  return kept?.blob();
}

/** Each step to a folder takes a moment, and a film that begins asks for three files one after another. */
const openFolders = new Map();

function openFolder(path) {
  if (path.length === 0) return navigator.storage.getDirectory();
  const key = path.join('/');
  if (!openFolders.has(key)) {
    const opening = openFolder(path.slice(0, -1)).then((parent) => parent.getDirectoryHandle(path.at(-1)));
    opening.catch(() => openFolders.delete(key));
    openFolders.set(key, opening);
  }
  return openFolders.get(key);
}

/** The whole content, or the part that a player asks for when it jumps. */
function answerWith(content, request, headers) {
  const { size } = content;
  const range = /^bytes=(\d*)-(\d*)$/.exec(request.headers.get('range') ?? '');
  const whole = { ...headers, 'accept-ranges': 'bytes', 'content-length': size };
  if (!range || (!range[1] && !range[2])) return new Response(content, { headers: whole });

  const last = size - 1;
  const from = range[1] ? Number(range[1]) : Math.max(0, size - Number(range[2]));
  const to = range[1] && range[2] ? Math.min(Number(range[2]), last) : last;
  if (from > to) return new Response(null, { status: 416, headers: { 'content-range': `bytes */${size}` } });
  return new Response(content.slice(from, to + 1), {
    status: 206,
    headers: { ...whole, 'content-length': to + 1 - from, 'content-range': `bytes ${from}-${to}/${size}` },
  });
}

// ── The kept build ──
// Each build has a cache named after its version. Another cache says which one new pages are shown from.

const CURRENT = 'current-build';
const nameOf = (version) => `build:${version}`;
/** The service varies its answers with the asking origin, which fonts are asked for with and the kept copies weren't. */
const anyOrigin = { ignoreVary: true };

async function findInCurrentBuild(file) {
  const version = await caches.match('/version', { cacheName: CURRENT });
  return version && caches.match(file, { ...anyOrigin, cacheName: nameOf(await version.text()) });
}

/** A page that had come alone, without the files that it starts with, says so before it begins again. */
let brokeOffAt = -Infinity;

async function showPage(request) {
  const arriving = fetch(request);
  const kept = await findInCurrentBuild(PAGE);
  if (!kept) return arriving;
  if (Date.now() - brokeOffAt < POOR_LINE_MS) return kept;
  const late = new Promise((resolve) => setTimeout(resolve, PAGE_TIME_LIMIT));
  const arrived = await Promise.race([arriving, late]).catch(() => undefined);
  return arrived && arrived.status < 500 ? arrived : kept;
}

async function showBuildFile(request) {
  // A page that was opened before the newest build came still finds its own files in the older caches.
  const kept = (await findInCurrentBuild(request)) ?? (await caches.match(request, anyOrigin));
  if (!kept) return fetch(request);
  if (!request.headers.has('range')) return kept;
  return answerWith(await kept.blob(), request, { 'content-type': kept.headers.get('content-type') });
}

let keeping;

async function keepBuild(page, scripts) {
  keeping ??= storeNewestBuild().finally(() => (keeping = undefined));
  const build = await keeping.catch((error) => console.warn('The newest build could not be kept', error));
  if (build) await deleteOlderBuilds(build, page, scripts);
}

async function fetchFileList() {
  const answer = await fetch('/build.json', { cache: 'no-store' });
  // A development server has no such list, and may answer with a page instead.
  return answer.ok && answer.headers.get('content-type')?.includes('json') ? answer.json() : undefined;
}

async function storeNewestBuild() {
  const build = await fetchFileList();
  if (!build) return undefined;
  const cache = await caches.open(nameOf(build.version));
  // One after another, so that the page's own requests needn't wait.
  for (const file of build.files) {
    if (!(await cache.match(file))) await cache.put(file, await fetchBuildFile(file));
  }
  // When the server changed to another build meanwhile, these files don't belong together.
  if ((await fetchFileList())?.version !== build.version) {
    await caches.delete(nameOf(build.version));
    throw new Error('Another build has just come');
  }
  await (await caches.open(CURRENT)).put('/version', new Response(build.version));
  return build;
}

async function fetchBuildFile(file) {
  const answer = await fetch(file, { cache: 'no-cache' });
  const isPage = answer.headers.get('content-type')?.includes('text/html');
  // Servers answer unknown addresses with the app's page.
  if (!answer.ok || (isPage && !file.endsWith('.html'))) throw new Error(`${file} is missing`);
  // The browser refuses a redirected answer for a page.
  return answer.redirected ? new Response(await answer.blob(), { headers: answer.headers }) : answer;
}

/** Older builds go once no open page needs them: when the asking page is the only one, and runs the newest build. */
async function deleteOlderBuilds(build, page, scripts) {
  const others = (await self.clients.matchAll({ type: 'window', includeUncontrolled: true })).filter(
    ({ id }) => id !== page.id,
  );
  const isNewest = scripts.every((script) => build.files.includes(new URL(script).pathname));
  if (others.length > 0 || !isNewest) return;
  const older = (await caches.keys()).filter((name) => name.startsWith('build:') && name !== nameOf(build.version));
  await Promise.all(older.map((name) => caches.delete(name)));
}

// ── Notifications ──
// The app shows them, and gives each what src/native/browserNotifications.ts needs to know it again.

self.addEventListener('notificationclick', (event) => {
  event.notification.close();
  event.waitUntil(openNotification(event.notification.data));
});
self.addEventListener('notificationclose', (event) => event.waitUntil(tellDismissal(event.notification.data)));

/** The tab that somebody looks at, else the one they looked at last. */
async function findTab() {
  const tabs = await self.clients.matchAll({ type: 'window', includeUncontrolled: true });
  return tabs.find((tab) => tab.focused) ?? tabs.find((tab) => tab.visibilityState === 'visible') ?? tabs[0];
}

async function openNotification(notification) {
  const touch = { notificationTouch: { type: 'pressed', notification } };
  const tab = await findTab();
  if (tab) {
    // In this order the screen is there when the tab comes to the front.
    tab.postMessage(touch);
    await tab.focus().catch((error) => console.warn('The app could not come to the front', error));
    return;
  }
  const { route } = notification.data;
  // A path that begins with a group of the router is none that a browser can open.
  if (/^\/\w/.test(route)) await self.clients.openWindow(route);
  else (await self.clients.openWindow('/'))?.postMessage(touch);
}

async function tellDismissal(notification) {
  (await findTab())?.postMessage({ notificationTouch: { type: 'dismissed', notification } });
}
