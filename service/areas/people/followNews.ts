/*
 * Turns follows into notifications that lead to the profile of whoever acted. A new follow,
 * already stored by the caller, is told to the followed person as a follow or as a request,
 * depending on whether it is accepted. Accepting a request changes the stored row first and then
 * tells the one who asked.
 */
import type { Data } from '../../data';
import { notifyAnew, notifyOnce } from '../notifications/records';
import { follows, people, type Follow, type Person } from './records';

/**
 * Encoded, so that a name with a slash or a question mark stays one part of the route.
 */
const toProfile = ({ username }: Person) => ({ route: `/users/${encodeURIComponent(username)}` });

export function tellOfFollow(data: Data, by: Person, { accepted, followedId }: Readonly<Follow>): void {
  const tell = accepted ? notifyOnce : notifyAnew;
  tell(data, {
    personId: followedId,
    type: accepted ? 'follow' : 'follow_request',
    actorId: by.id,
    title: `${by.username} ${accepted ? 'started following you' : 'wants to follow you'}`,
    data: toProfile(by),
  });
}

/** Lets somebody in who has asked, and tells them. */
export function acceptRequest(data: Data, by: Person, request: Readonly<Follow>): void {
  data.table(follows).update(request.id, { accepted: true });
  // The follow stays accepted even if the follower no longer exists; there is just nobody to tell.
  if (!data.table(people).get(request.followerId)) return;
  notifyAnew(data, {
    personId: request.followerId,
    type: 'follow_accepted',
    actorId: by.id,
    title: `${by.username} accepted your follow request`,
    data: toProfile(by),
  });
}
