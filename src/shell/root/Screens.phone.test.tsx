/*
 * Mounts the real `Screens` as the layout of a tiny router with one page, and reads from the drawn
 * tree which animation the native stack was given, with reduced motion on and off.
 */
import { render, screen } from '@testing-library/react-native';
import { ExpoRoot } from 'expo-router';

import { useAuthStore } from '@/core/session/store';

import { AppText } from '../widgets/AppText';
import * as motion from '../widgets/look/reducedMotion';
import { Screens } from './Screens';

const files = ['./_layout.tsx', './search.tsx'];
const loadRoute = (file: string) => ({ default: file === './_layout.tsx' ? Screens : () => <AppText>Search</AppText> });
/**
 * Stands in for the context of route files that Expo Router expects: a function that loads a file,
 * with `keys`, `resolve` and `id` on it.
 */
const routes = Object.assign(loadRoute, { keys: () => files, resolve: (file: string) => file, id: 'routes' });

test.each([
  [true, 'fade'],
  [false, undefined],
])('with reduced motion %s, a screen comes in by: %s', async (isReduced, animation) => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  jest.spyOn(motion, 'prefersReducedMotion').mockReturnValue(isReduced);
  useAuthStore.setState({ isLoading: false, isLoggedIn: true, hasChecked: true });
  render(<ExpoRoot context={routes as never} location="/search" />);
  await screen.findByText('Search');
  // Looks for the prop's presence, not its value, so undefined is found too. If no element had it,
  // the set would be empty and the test would fail.
  const drawn = screen.UNSAFE_root.findAll(({ props }) => 'stackAnimation' in props);
  expect(new Set(drawn.map(({ props }) => props.stackAnimation))).toEqual(new Set([animation]));
});
