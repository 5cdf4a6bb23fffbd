/*
 * Turns server answers about follow requests and followers into typed records. Both lists are
 * unpacked by extractResults, and both get their people from normalizePerson.
 */
import { getFullUrl } from '@/core/api/address';
import { read } from '@/core/api/fields';
import { extractResults } from '@/core/api/paging';

export interface PrivacyPerson {
  id: number;
  username: string;
  displayName: string | null;
  avatarUrl: string | null;
}

/** Somebody who would like to follow a private account. */
export interface PendingFollowRequest {
  id: number;
  requester: PrivacyPerson;
}

/**
 * An empty display name becomes null, so callers have one value to test for a missing name.
 */
function normalizePerson(answer: unknown): PrivacyPerson {
  const { number, text } = read(answer);
  return {
    id: number('id'),
    username: text('username'),
    displayName: text('displayName') || null,
    avatarUrl: getFullUrl(text('avatarUrl')),
  };
}

export const requestsFrom = (answer: unknown): PendingFollowRequest[] =>
  extractResults(answer).map((request) => {
    // The requester is a record nested in the request, with an id of its own.
    const { number, value } = read(request);
    return { id: number('id'), requester: normalizePerson(value('requester')) };
  });

export const followersFrom = (answer: unknown): PrivacyPerson[] => extractResults(answer).map(normalizePerson);
