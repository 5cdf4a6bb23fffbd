import { router } from 'expo-router';

import type { AccountStoreAccess } from '@/core/accountStore';
import { reasonOf } from '@/core/api/apiError';
import { logFailure } from '@/core/logFailure';
import { useProfileStore } from '@/core/profile/store';
import { waitingActions } from '@/core/queue/state';
import { useAuthStore } from '@/core/session/store';
import { appAlert } from '@/shell/dialog/appAlert';
import { SIGN_IN_PATH } from '@/shell/navigation';
import { useActivityFeedStore } from '@/social/feed/store';
import { followSending, isFollowed } from '@/social/follow';

import { queueFollow } from './followAction';
import { normalizeUser, type UserSummary } from './records';
import { usePublicProfileStore } from './store';

/** A list of people who can be followed right there. */
export interface People {
  people: readonly UserSummary[];
  /** Of whom the server is being told, by user name. */
  following: readonly string[];
}

export interface PeopleActions {
  /** Sent at once, and shown when the server has answered. Never rejects: a dialog says what went wrong. */
  toggleFollow(person: UserSummary): Promise<void>;
  /** Takes over what the viewer has done on somebody's page since they left the list. */
  takeOverProfile(): void;
}

export const noPeople: People = { people: [], following: [] };

/** What every store with such a list does alike. */
export function peopleActions({ get, set, isCurrent }: AccountStoreAccess<People>): PeopleActions {
  const replace = (changed: UserSummary) =>
    set(({ people }) => ({ people: people.map((one) => (one.username === changed.username ? changed : one)) }));

  /** What the list has been told already may be older than what it has learned since. */
  let takenOver = usePublicProfileStore.getState().user;

  return {
    async toggleFollow({ username, followState, isMe }) {
      if (isMe || !username || get().following.includes(username)) return;
      if (!useAuthStore.getState().isLoggedIn) return router.push(SIGN_IN_PATH);
      set(({ following }) => ({ following: [...following, username] }));
      const baseline = isFollowed(followState);
      try {
        const change = { username, desired: !baseline, baseline };
        const answer = await followSending.send(change);
        replace(normalizeUser(answer));
        if (isCurrent()) {
          // What was tapped elsewhere before, and is sent again since its answer was lost, would undo this.
          const isOlderWaiting = waitingActions().some(
            ({ dedupeKey }) => dedupeKey === followSending.dedupeKey(change),
          );
          if (isOlderWaiting) void queueFollow(change);
          usePublicProfileStore.getState().showUser(answer);
          useActivityFeedStore.getState().noteFollow(username, !baseline);
          // Its number of people followed has changed.
          void useProfileStore.getState().loadMe();
        }
      } catch (error) {
        logFailure('Failed to toggle follow', error);
        const wish = baseline ? 'unfollow' : 'follow';
        if (isCurrent()) appAlert(`Could not ${wish} @${username}`, reasonOf(error, 'Try again in a moment.'));
      }
      set(({ following }) => ({ following: following.filter((name) => name !== username) }));
    },

    takeOverProfile() {
      const { user } = usePublicProfileStore.getState();
      if (user && user !== takenOver) replace(user);
      takenOver = user;
    },
  };
}
