import { createAccountStore } from '@/core/accountStore';
import { client } from '@/core/api/client';
import { createChangeOnce } from '@/core/api/changeOnce';
import { deleteAt } from '@/core/api/deleteAt';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { logFailure } from '@/core/logFailure';
import { useProfileStore } from '@/core/profile/store';

import { followersFrom, requestsFrom, type PendingFollowRequest, type PrivacyPerson } from './records';

const REQUESTS_PATH = '/api/me/follow-requests/';
const followersPath = () => `/api/users/${encodeURIComponent(useProfileStore.getState().username ?? '')}/followers/`;
const PAGE = { page_size: 100 };

/** Null until an answer says who they are, so that nobody reads of an empty list that isn't. */
interface PrivacyLists {
  requests: PendingFollowRequest[] | null;
  followers: PrivacyPerson[] | null;
}

interface PrivacyActions {
  /** Shows what the device keeps, then what the server has. Rejects when that can't be had. */
  load(): Promise<void>;
  /** A public account has no requests: the server accepts those that wait. */
  setPrivate(isPrivate: boolean): Promise<void>;
  decideRequest(request: PendingFollowRequest, accept: boolean): Promise<void>;
  removeFollower(follower: PrivacyPerson): Promise<void>;
}

const unknown: PrivacyLists = { requests: null, followers: null };

const without = <Item extends { id: number }>(list: Item[] | null, id: number) =>
  list && list.filter((item) => item.id !== id);

/** Who may see what the viewer shares. Nothing changes before the server has agreed. */
export const usePrivacyStore = createAccountStore<PrivacyLists, PrivacyActions>(unknown, ({ get, set, isCurrent }) => {
  const copy = createEditedCopy<PrivacyLists>(unknown, set, { isCurrent });
  const changeOnce = createChangeOnce();

  const loadList = async (path: string, accept: (lists: PrivacyLists, answer: unknown) => PrivacyLists) => {
    const { error } = await copy.load({ path, params: PAGE }, accept);
    if (error) throw error;
  };

  /** The lists that the device keeps, and the profile's counts, follow. */
  const refresh = async () => {
    await Promise.all([
      useProfileStore.getState().loadMe(),
      get()
        .load()
        .catch((error: unknown) => logFailure('Failed to load privacy settings', error)),
    ]);
  };

  const accept = (path: string, requester: PrivacyPerson) =>
    changeOnce(path, {
      change: () => client.post(path),
      async isMade() {
        const { data } = await client.get(followersPath(), { params: PAGE });
        return followersFrom(data).some(({ id }) => id === requester.id);
      },
    });

  const change = async (save: () => Promise<unknown>, accept: (lists: PrivacyLists) => PrivacyLists) => {
    try {
      await copy.edit({ subject: 'lists', change: (shown) => shown, save, accept });
    } finally {
      // Also after a refusal: a request may have been withdrawn.
      if (isCurrent()) void refresh();
    }
  };

  return {
    async load() {
      if (!useProfileStore.getState().username) return;
      const loads = await Promise.allSettled([
        loadList(REQUESTS_PATH, (lists, answer) => ({ ...lists, requests: requestsFrom(answer) })),
        loadList(followersPath(), (lists, answer) => ({
          ...lists,
          followers: followersFrom(answer),
        })),
      ]);
      const failed = loads.find((load) => load.status === 'rejected');
      if (failed) throw failed.reason;
    },

    async setPrivate(isPrivate) {
      await useProfileStore.getState().updateProfile({ isPrivate });
      if (isPrivate || !isCurrent()) return;
      copy.update((lists) => ({ ...lists, requests: lists.requests && [] }));
      copy.show();
      await refresh();
    },

    decideRequest: ({ id, requester }, isAccepted) => {
      const path = `${REQUESTS_PATH}${id}/`;
      return change(
        () => (isAccepted ? accept(path, requester) : deleteAt(path)),
        ({ requests, followers }) => ({
          requests: without(requests, id),
          followers: isAccepted && followers ? [requester, ...without(followers, requester.id)!] : followers,
        }),
      );
    },

    removeFollower: ({ id, username }) =>
      change(
        () => deleteAt(`/api/me/followers/${encodeURIComponent(username)}/`),
        (lists) => ({ ...lists, followers: without(lists.followers, id) }),
      ),
  };
});
