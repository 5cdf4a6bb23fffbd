import { router } from 'expo-router';

import { useAuthStore } from '@/core/session/store';
import { SIGN_IN_PATH } from '@/shell/navigation';
import { shareFromProfile } from '@/shell/shareFromProfile';

import type { MediaFeedItem } from './records';
import { useFeedStore } from './store';

/** Who isn't signed in is led there. */
const whenSignedIn = (act: () => Promise<void>): void =>
  useAuthStore.getState().isLoggedIn ? void act() : router.push(SIGN_IN_PATH);

export const likeClip = (clip: MediaFeedItem) => whenSignedIn(() => useFeedStore.getState().toggleLike(clip));

export function followAuthor({ createdByProfile: author }: MediaFeedItem): void {
  if (author?.username && !author.isMe) whenSignedIn(() => useFeedStore.getState().toggleFollow(author.username));
}

export function openAuthor({ createdByProfile: author }: MediaFeedItem): void {
  if (author?.username) router.push({ pathname: '/users/[username]', params: { username: author.username } });
}

/** Offers a link to the exercise on its author's page. Resolves with true when it was only copied. */
export const shareClip = ({ id, name, createdByProfile }: MediaFeedItem): Promise<boolean> =>
  shareFromProfile({
    username: createdByProfile?.username,
    parameter: 'sharedExerciseId',
    id,
    text: `Check out this exercise: ${name} on Kavel!`,
  });
