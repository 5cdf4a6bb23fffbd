import { useEffect } from 'react';
import { router, usePathname } from 'expo-router';

import { forgetRefusedSession, onAuthFailure, wasSessionRefused } from '@/core/session/authFailure';
import { isSessionHeld, untilSessionReleased } from '@/core/session/hold';
import { isSessionEnding, useAuthStore } from '@/core/session/store';
import { lifecycle } from '@/native/lifecycle';

import { SIGN_IN_PATH, startOver } from '../navigation';
import { isProtectedPath } from '../protectedPaths';
import { ensureAndroidNavigationBarVisible } from './systemNavigationBar';
import { tidyUp } from './tidyUp';

const VALIDATION_MS = 300_000;

const isLoggedIn = () => useAuthStore.getState().isLoggedIn;
/** It is certain that nobody is signed in. */
const isNobody = (store: ReturnType<typeof useAuthStore.getState>) =>
  !store.isLoading && !store.isLoggedIn && !store.isSought;

async function validate(): Promise<void> {
  if (!isLoggedIn() || isSessionHeld()) return;
  const stands = await useAuthStore.getState().validateSession();
  if (!stands && !isLoggedIn()) startOver(SIGN_IN_PATH);
}

let isWaiting = false;

/** Several requests can fail together, and those that an ending session still sends fail as well: one end is enough. */
async function endSession(): Promise<void> {
  if (isWaiting) return;
  isWaiting = true;
  await untilSessionReleased();
  isWaiting = false;
  if (!isLoggedIn() || isSessionEnding()) return;
  await useAuthStore.getState().forceLogout();
  startOver(SIGN_IN_PATH);
}

/** The session was refused, and the app closed before it could lead to the sign-in page. */
async function finishRefusal(): Promise<void> {
  if ((await wasSessionRefused()) && !isLoggedIn()) startOver(SIGN_IN_PATH);
}

/** Ends a session that the server no longer accepts, and leads to the sign-in page where somebody has to be known. */
export function useSessionWatch(): void {
  useEffect(() => {
    const timer = setInterval(() => void validate(), VALIDATION_MS);
    const unsubscribe = lifecycle.subscribe((state) => {
      if (state === 'active') {
        void validate();
        ensureAndroidNavigationBarVisible();
      } else {
        tidyUp();
      }
    });
    const stopListening = onAuthFailure(() => void endSession());
    return () => {
      clearInterval(timer);
      unsubscribe();
      stopListening();
    };
  }, []);

  const hasChecked = useAuthStore((store) => store.hasChecked);
  useEffect(() => {
    if (hasChecked && !isLoggedIn()) void finishRefusal();
  }, [hasChecked]);

  const path = usePathname();
  useEffect(() => {
    if (path === SIGN_IN_PATH) void forgetRefusedSession();
  }, [path]);
  const mustSignIn = useAuthStore(isNobody) && isProtectedPath(path);
  useEffect(() => {
    if (!mustSignIn) return;
    // Whoever ended the session may be about to lead elsewhere.
    const timer = setTimeout(() => router.replace(SIGN_IN_PATH));
    return () => clearTimeout(timer);
  }, [mustSignIn]);
}
