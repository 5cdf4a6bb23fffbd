/*
 * Holds what can be done with a clip: like it, follow or open its author, and share it. Liking and
 * following go through `whenSignedIn` to the clip store, while opening and sharing do not.
 */
import { router } from 'expo-router';

import { shareFromProfile } from '@/shell/shareFromProfile';
import { whenSignedIn } from '@/shell/whenSignedIn';

import type { MediaFeedItem } from './records';
import { useFeedStore } from './store';

/**
 * The store is read inside the callback, so its state is taken when that runs.
 */
export const likeClip = (clip: MediaFeedItem) => whenSignedIn(() => useFeedStore.getState().toggleLike(clip));

export function followAuthor({ createdByProfile: author }: MediaFeedItem): void {
  // Does nothing for the viewer's own clip or one without a named author.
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
