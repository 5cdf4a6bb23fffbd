/*
 * Mounts the router with the app's own layouts, while almost every screen draws nothing but its
 * route name in a paragraph. Each test opens an address through `open`, moves on with the router
 * or the shell's navigation helpers, and then reads the paragraphs in the document or the path in
 * the address bar. The auth store and the window's history outlive a test, so `open` sets both
 * before it renders.
 */
import { readdirSync } from 'node:fs';
import { join } from 'node:path';

import { act, render, waitFor } from '@testing-library/react';
import { ExpoRoot, router } from 'expo-router';

import { useAuthStore } from '@/core/session/store';

import { goUp, startOver } from '../navigation';
import { unstable_settings } from './RootLayout';
import { Screens } from './Screens';
import { useBrowserHistory } from './useBrowserHistory';

const files = readdirSync(join(__dirname, '../../routes'), { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.tsx'))
  .map((file) => `./${file}`)
  .sort();

/**
 * Holds just the stack and the history hook, which gives the navigation helpers their `depth` and
 * `formerSection`.
 */
function Layout() {
  useBrowserHistory();
  return <Screens />;
}

/** The app's own layouts and start, around screens that only say which route they are. */
function loadRoute(file: string) {
  // This has to come before the next check: './_layout.tsx' ends with '_layout.tsx' too, and would
  // load the real root layout.
  if (file === './_layout.tsx') return { default: Layout, unstable_settings };
  if (file.endsWith('_layout.tsx') || file === './index.tsx') return jest.requireActual(`../../routes/${file}`);
  // Cuts './' and '.tsx' off, so './messages/[id].tsx' draws 'messages/[id]'.
  return { default: () => <p>{file.slice(2, -4)}</p> };
}
/**
 * The router expects what `require.context` gives: a function that loads a file by its key, with
 * `keys`, `resolve` and `id` on it.
 */
const routes = Object.assign(loadRoute, { keys: () => files, resolve: (file: string) => file, id: 'routes' });

async function open(address: string, session = { isLoggedIn: true, hasChecked: true }) {
  useAuthStore.setState({ isLoading: !session.hasChecked, ...session });
  // The `location` prop alone would leave the former test's path in the address bar.
  window.history.replaceState(null, '', address);
  await act(async () => void render(<ExpoRoot context={routes as never} location={address} />));
}
/** Also what lies beneath the screen that shows. */
const mounted = () => [...document.querySelectorAll('p')].map(({ textContent }) => textContent);

// A fixed name wins over a parameter, so '/messages/security' doesn't open 'messages/[id]'.
test.each([
  ['/', '(tabs)/workouts/live_feed'],
  ['/messages/42', 'messages/[id]'],
  ['/messages/security', 'messages/security'],
  ['/(tabs)/notes', '(tabs)/notes/index'],
  ['/users/ana/followers', 'users/[username]/followers'],
  ['/workouts/7/play', 'workouts/[id]/play'],
  ['/workouts/7', '+not-found'],
])('%s opens %s, and loads nothing beneath it', async (address, route) => {
  await open(address);
  expect(mounted()).toEqual([route]);
});

test('what belongs to an account waits until it is known whose it is', async () => {
  await open('/messages/42', { isLoggedIn: false, hasChecked: false });
  expect(mounted()).toEqual([]);
  // `isLoggedIn` is still false here. The message shows all the same, because its route isn't
  // among the personal ones that WithAccount replaces.
  act(() => useAuthStore.setState({ hasChecked: true }));
  expect(mounted()).toEqual(['messages/[id]']);
});

test('the sign-in page waits for nothing', async () => {
  await open('/auth/login', { isLoggedIn: false, hasChecked: false });
  expect(mounted()).toEqual(['auth/login']);
});

test('starting over leaves no screen of the former viewer', async () => {
  await open('/home');
  await act(async () => router.navigate('/profile'));
  await act(async () => router.push('/messages/42'));
  // A screen that once had focus stays mounted, so home and profile are still there beneath the
  // message.
  expect(mounted()).toHaveLength(3);
  await act(async () => startOver('/workouts/live_feed'));
  expect(mounted()).toEqual(['(tabs)/workouts/live_feed']);
  expect(router.canGoBack()).toBe(false);
  // The browser goes back through its history in its own time, which the next test must not hear.
  await act(() => new Promise((resolve) => setTimeout(resolve, 200)));
});

test('the arrow steps back to where somebody came from, and leads there from elsewhere', async () => {
  await open('/home');
  const leadsTo = async (path: string, go: () => void) => {
    await act(async () => go());
    // The browser goes back in its own time.
    await waitFor(() => expect(window.location.pathname).toBe(path));
  };
  await leadsTo('/profile', () => router.navigate('/profile'));
  await leadsTo('/profile/appsettings', () => router.push('/(tabs)/profile/appsettings'));
  await leadsTo('/profile', () => goUp('/(tabs)/profile'));
  // Had `goUp` put a second profile on top instead of stepping back, this would lead to the first
  // one and not to home.
  await leadsTo('/home', router.back);

  await leadsTo('/profile/faq', () => router.push('/(tabs)/profile/faq'));
  // Nobody came from the help page, so `goUp` opens it anew, and the step back after it finds the
  // FAQ.
  await leadsTo('/profile/help', () => goUp('/(tabs)/profile/help'));
  await leadsTo('/profile/faq', router.back);
});

test('a step of the camera is in the stack once', async () => {
  await open('/camera/trim');
  await act(async () => router.push('/camera/preview'));
  await act(async () => router.push('/camera/trim'));
  // The second push of 'camera/trim' reuses the one in the stack; without `dangerouslySingular`
  // there would be three names.
  expect(mounted().sort()).toEqual(['camera/preview', 'camera/trim']);
});
