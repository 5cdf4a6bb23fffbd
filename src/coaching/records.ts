import { read } from '@/core/api/fields';

/** What somebody who coaches others has. */
export interface CoachProfile {
  /** What a client names to be coached by them. */
  coachingId: string;
  username: string;
  isAcceptingClients: boolean;
}

/** Somebody whom the viewer coaches, or who asks for it. */
export interface ClientLink {
  linkId: string;
  /** "pending" until the viewer has answered, "active" afterwards. */
  status: string;
  client: Client;
}

export interface Client {
  id: number;
  username: string;
  firstName: string;
  lastName: string;
  avatarUrl: string | null;
}

/** Somebody who coaches the viewer, or whom the viewer has asked. */
export interface CoachLink {
  id: string;
  /** "active", "pending", or another word of the server's. */
  status: string;
  coachUsername: string;
  coachDisplayName: string;
  coachAvatarUrl: string | null;
}

/** A coach as the search lists them. */
export interface CoachSearchResult {
  id: number;
  username: string;
  displayName: string;
  avatarUrl?: string | null;
  /** "active" or "pending" for somebody whom the viewer has asked already. */
  connectionStatus?: string;
}

export function coachProfileFrom(answer: object): CoachProfile {
  const { text, flag } = read(answer);
  return {
    coachingId: text('coachingId'),
    username: text('username'),
    isAcceptingClients: flag('isAcceptingClients'),
  };
}

export function clientLinkFrom(answer: object): ClientLink {
  const { text, value } = read(answer);
  const client = read(value('client'));
  return {
    linkId: text('linkId'),
    status: text('status'),
    client: {
      id: client.number('id'),
      username: client.text('username'),
      firstName: client.text('firstName'),
      lastName: client.text('lastName'),
      avatarUrl: client.text('avatarUrl') || null,
    },
  };
}

export function coachLinkFrom(answer: object): CoachLink {
  const { text } = read(answer);
  return {
    id: text('id'),
    status: text('status'),
    coachUsername: text('coachUsername'),
    coachDisplayName: text('coachDisplayName') || text('coachUsername'),
    coachAvatarUrl: text('coachAvatarUrl') || null,
  };
}

export function coachSearchResultFrom(answer: object): CoachSearchResult {
  const { text, number } = read(answer);
  return {
    id: number('id'),
    username: text('username'),
    displayName: text('displayName') || text('username'),
    avatarUrl: text('avatarUrl') || null,
    connectionStatus: text('connectionStatus', undefined),
  };
}
