import { numericViewerId } from '@/core/session/accessToken';
import { createAccountStore } from '@/core/accountStore';
import { ApiRequestError, client } from '@/core/api/client';
import { useProfileStore } from '@/core/profile/store';
import { useAuthStore } from '@/core/session/store';
import type { OwnerAnswer, OwnerPrompt } from '@/native/deviceOwner/types';

async function ownUsername(): Promise<string | null> {
  if (!useProfileStore.getState().username) await useProfileStore.getState().loadMe();
  return useProfileStore.getState().username;
}

/** Asks the server in the way of a sign-in, whose tokens nobody keeps. */
async function checkPassword(password: string): Promise<void> {
  const username = await ownUsername();
  if (!username) throw new Error('Could not reach the server. Check your connection.');
  let access: string | undefined;
  try {
    access = (await client.post<{ access?: string }>('/api/auth/token/', { username, password })).data?.access;
  } catch (error) {
    const status = error instanceof ApiRequestError ? error.response?.status : undefined;
    if (status === 400 || status === 401) throw new Error('Incorrect password. Please try again.');
    throw error;
  }
  const owner = numericViewerId(access);
  if (owner === null || owner !== numericViewerId(useAuthStore.getState().accessToken)) {
    throw new Error('This password belongs to another account.');
  }
}

interface OwnerPromptState {
  /** What `OwnerPasswordDialog` shows. */
  prompt: OwnerPrompt | null;
}

interface OwnerPromptActions {
  ask(prompt: OwnerPrompt): Promise<OwnerAnswer>;
  /** Rejects, and goes on asking, unless it is the password of the signed-in account. */
  confirm(password: string): Promise<void>;
  cancel(): void;
}

/** Takes the account's password where a device has no screen lock that could be asked for. */
export const useOwnerPrompt = createAccountStore<OwnerPromptState, OwnerPromptActions>(
  { prompt: null },
  ({ set, get }) => {
    let settle: ((answer: OwnerAnswer) => void) | undefined;
    const end = (answer: OwnerAnswer) => {
      set({ prompt: null });
      settle?.(answer);
      settle = undefined;
    };
    return {
      ask: (prompt) => {
        end('cancelled');
        return new Promise((resolve) => {
          settle = resolve;
          set({ prompt });
        });
      },
      confirm: async (password) => {
        const asked = get().prompt;
        await checkPassword(password);
        // It may have been cancelled meanwhile, and another question asked.
        if (asked && get().prompt === asked) end('confirmed');
      },
      cancel: () => end('cancelled'),
    };
  },
);
