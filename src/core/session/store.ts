import { lifecycle } from '@/native/lifecycle';
import { secureStore } from '@/native/secureStore';

import { ApiRequestError, client } from '../api/client';
import { createOnce } from '../api/createOnce';
import { persist } from '../api/persist';
import { createDeviceStore } from '../deviceStore';
import { useNavPrefsStore } from '../navPrefs/store';
import { rememberRefusedSession } from './authFailure';
import { cleanUpSession, removeMessagingDevice } from './cleanUp';
import { followOtherTabs, tellOtherTabs } from './otherTabs';
import { knownSession, leaveWith, noteSession } from './sessionTokens';
import { refreshAccessToken } from './tokenRefresh';
import {
  deleteStoredToken,
  getStoredToken,
  hideStoredToken,
  readStoredToken,
  setStoredToken,
  showStoredToken,
} from './tokens';
import { getActiveViewerScope } from './viewer';
import { clearViewerCaches, prepareViewerCaches } from './viewerCaches';

interface AuthTokens {
  access: string;
  refresh: string;
}

export interface EmailSignupStart {
  flowToken: string;
  email: string;
}

export interface EmailSignup {
  flowToken: string;
  username: string;
  password: string;
}

interface AuthStore {
  isLoggedIn: boolean;
  accessToken: string | null;
  refreshToken: string | null;
  /** While the start's session check runs, and while somebody signs in or up. */
  isLoading: boolean;
  /** The start's session check has ended: it is known whose account the screens show. */
  hasChecked: boolean;
  /** The device hasn't said yet whether somebody is signed in, and is asked again. */
  isSought: boolean;

  /** Restores the session at the start. Never rejects. */
  checkAuth(): Promise<void>;
  /** `username` may be an e-mail address. */
  login(username: string, password: string): Promise<void>;
  startEmailSignup(email: string): Promise<EmailSignupStart>;
  /** Signs the new user in as well, also when only the answer to an earlier try was lost. */
  completeEmailSignup(signup: EmailSignup): Promise<void>;
  /**
   * The name of an account whose sign-up nobody has answered, once: when its owner signs in instead of trying again, they
   * are new here all the same.
   */
  takeUnansweredSignUp(): string | null;
  /** Asks the server. False when nobody is signed in any more; without an answer the session stands. */
  validateSession(): Promise<boolean>;
  /** Ends a session that the server no longer accepts. */
  forceLogout(): Promise<void>;
  /** With `removeMessagingDevice` it rejects, and the session stands, when this phone can't be removed. */
  logout(options?: { removeMessagingDevice?: boolean }): Promise<void>;
}

/** A sign-in or sign-up that hangs would hold up every later one. */
const SIGN_IN_TIMEOUT_MS = 30_000;
const FIRST_CHECK_MS = 2000;
const LONGEST_CHECK_MS = 60_000;

let lastChange: Promise<unknown> = Promise.resolve();

/**
 * Sessions start and end one after another. Whoever has waited for their turn asks first whether the session they mean
 * still runs. Nothing in a turn may wait for another one.
 */
function inTurn<Result>(change: () => Promise<Result>): Promise<Result> {
  const changed = lastChange.then(change);
  lastChange = changed.catch(() => {});
  return changed;
}

let isEnding = false;

/** True while the server is told of a session's end: what then fails is no news. */
export const isSessionEnding = (): boolean => isEnding;

async function readTokens(): Promise<AuthTokens | null> {
  const [access, refresh] = await Promise.all([readStoredToken('accessToken'), readStoredToken('refreshToken')]);
  return access && refresh ? { access, refresh } : null;
}

/** Not every answer comes from our server: a hotel's network answers whatever is asked with a page of its own. */
function tokensFrom(answer: unknown): AuthTokens {
  const { access, refresh } = Object(answer) as Partial<AuthTokens>;
  if (!access || !refresh) throw new Error('Something went wrong. Please try again.');
  return { access, refresh };
}

async function storeTokens({ access, refresh }: AuthTokens): Promise<void> {
  try {
    // Should the key store fail half-way, one account's token must not lie beside another's.
    await deleteStoredToken('refreshToken');
    await setStoredToken('accessToken', access);
    await setStoredToken('refreshToken', refresh);
  } catch (cause) {
    throw new Error(secureStore.advice() ?? 'This device could not keep you signed in. Please try again.', { cause });
  }
}

const NAMES = ['accessToken', 'refreshToken'] as const;

/**
 * The device forgets a session, from this very moment on: the app may close before anything has answered. Nobody has to
 * wait for a slow key store.
 */
async function forgetTokens(refreshToken: string | null): Promise<void> {
  const reading = getStoredToken('refreshToken');
  NAMES.forEach(hideStoredToken);
  const stored = await reading;
  // Another tab may have signed somebody else in by now.
  const isAnothers = stored && refreshToken && stored !== refreshToken;
  Promise.all(NAMES.map(isAnothers ? showStoredToken : deleteStoredToken)).catch((error: unknown) =>
    console.error('The ended session could not be removed from this device', error),
  );
}

export const useAuthStore = createDeviceStore<AuthStore>(
  'The session itself: it says who the viewer is, and forgets them when it ends.',
  (set, get) => {
    /** The refresh token stays the same for as long as a session runs. */
    const rememberSession = () => {
      const { refreshToken } = get();
      return () => get().refreshToken === refreshToken;
    };

    const showSession = async ({ access, refresh }: AuthTokens) => {
      await prepareViewerCaches(access);
      const tokens = { accessToken: access, refreshToken: refresh };
      noteSession(tokens);
      set({ isLoggedIn: true, isSought: false, ...tokens });
    };

    const showNobody = (isSought = false) => {
      useNavPrefsStore.getState().clearAccount();
      noteSession(null);
      set({ isLoggedIn: false, isSought, accessToken: null, refreshToken: null });
    };

    let nextCheckMs = FIRST_CHECK_MS;
    /** The session is still there. A locked key store opens on the return to the app, a slow one in its own time. */
    const checkAgain = () => {
      const check = () => {
        stop();
        clearTimeout(timer);
        if (!get().isLoggedIn) void get().checkAuth();
      };
      const stop = lifecycle.subscribe((state) => {
        if (state === 'active') check();
      });
      const timer = setTimeout(check, nextCheckMs);
      nextCheckMs = Math.min(2 * nextCheckMs, LONGEST_CHECK_MS);
    };

    let signingIn: { request: string; done: Promise<void> } | undefined;

    const signIn = (path: string, body: object, send = client.post<unknown>): Promise<void> => {
      const request = JSON.stringify([path, body]);
      // A second tap on the button.
      if (signingIn?.request === request) return signingIn.done;
      const done = inTurn(async () => {
        set({ isLoading: true });
        try {
          useNavPrefsStore.getState().clearAccount();
          const { data } = await send(path, body, { timeout: SIGN_IN_TIMEOUT_MS });
          const tokens = tokensFrom(data);
          await storeTokens(tokens);
          await showSession(tokens);
          tellOtherTabs(getActiveViewerScope());
        } finally {
          set({ isLoading: false });
          if (signingIn?.done === done) signingIn = undefined;
        }
      });
      signingIn = { request, done };
      return done;
    };

    const once = createOnce();
    /** The account may exist all the same. */
    let unanswered: EmailSignup | null = null;

    const signUp = async (signup: EmailSignup): Promise<void> => {
      const isRepeat = JSON.stringify(signup) === JSON.stringify(unanswered);
      try {
        await signIn('/api/auth/signup/email/complete/', signup, (path, body, options) =>
          once(signup, (repeatable) => client.post(path, body, { ...options, ...repeatable })),
        );
        unanswered = null;
      } catch (error) {
        const isRefused = error instanceof ApiRequestError && error.response?.status === 400;
        unanswered = isRefused ? null : signup;
        if (!isRefused || !isRepeat) throw error;
        // A server that doesn't know the repeat calls the name or the address taken. Whose they are, the password tells.
        const { username, password } = signup;
        await signIn('/api/auth/token/', { username, password }).catch(() => {
          throw error;
        });
      }
    };

    /** When several ask for a session's end, the first one's turn ends it, and the others find it ended. */
    const endSession = async (
      isSameSession: () => boolean,
      cleanUp?: (accessToken: string | null) => Promise<void>,
    ): Promise<void> => {
      if (!isSameSession()) return;
      const forgetting = forgetTokens(get().refreshToken);
      await inTurn(async () => {
        if (!isSameSession()) return;
        isEnding = true;
        try {
          await forgetting;
          tellOtherTabs('anonymous');
          await leaveWith(knownSession(), async () => cleanUp?.(get().accessToken));
        } finally {
          clearViewerCaches();
          showNobody();
          isEnding = false;
        }
      });
    };

    const endRefusedSession = (isSameSession: () => boolean) => {
      void rememberRefusedSession();
      return endSession(isSameSession, (accessToken) => cleanUpSession(accessToken, true));
    };

    let removal: Promise<void> | undefined;

    return {
      isLoggedIn: false,
      accessToken: null,
      refreshToken: null,
      isLoading: true,
      hasChecked: false,
      isSought: false,

      checkAuth: () => {
        followOtherTabs(inTurn);
        return inTurn(async () => {
          try {
            const tokens = await readTokens();
            if (tokens) {
              await showSession(tokens);
            } else {
              await prepareViewerCaches(null);
              showNobody();
            }
          } catch (error) {
            console.error('Auth check failed', error);
            showNobody(true);
            checkAgain();
          }
          set({ isLoading: false, hasChecked: true });
        });
      },

      login: (username, password) => persist(() => signIn('/api/auth/token/', { username, password })),

      startEmailSignup: async (email) => {
        set({ isLoading: true });
        try {
          const body = { email, acceptedTerms: true, acceptedPrivacy: true };
          const options = { timeout: SIGN_IN_TIMEOUT_MS };
          const path = '/api/auth/signup/email/start/';
          const { data } = await persist(() => client.post<EmailSignupStart>(path, body, options));
          return data;
        } finally {
          set({ isLoading: false });
        }
      },

      completeEmailSignup: (signup) => persist(() => signUp(signup)),

      takeUnansweredSignUp() {
        const username = unanswered?.username ?? null;
        unanswered = null;
        return username;
      },

      validateSession: async () => {
        const isSameSession = rememberSession();
        const outcome = await refreshAccessToken();
        if (outcome.kind === 'refused') await endRefusedSession(isSameSession);
        await inTurn(async () => {
          if (!isSameSession()) return;
          if (outcome.kind === 'refreshed') await showSession(outcome);
          if (outcome.kind === 'signedOut') showNobody();
        });
        return get().isLoggedIn;
      },

      forceLogout: () => endRefusedSession(rememberSession()),

      logout: async (options) => {
        const isSameSession = rememberSession();
        if (!options?.removeMessagingDevice) {
          return endSession(isSameSession, (accessToken) => cleanUpSession(accessToken, false));
        }
        removal ??= removeMessagingDevice(get().accessToken).finally(() => {
          removal = undefined;
        });
        await removal;
        await endSession(isSameSession);
      },
    };
  },
);
