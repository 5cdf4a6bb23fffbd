import { router } from 'expo-router';

import { useAuthStore } from '@/core/session/store';

import { SIGN_IN_PATH } from './navigation';

/** For what needs an account: who isn't signed in is led there. */
export const whenSignedIn = (act: () => unknown): void =>
  useAuthStore.getState().isLoggedIn ? void act() : router.push(SIGN_IN_PATH);
