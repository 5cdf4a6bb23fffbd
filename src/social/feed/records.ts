import { useProfileStore } from '@/core/profile/store';
import type { OutboxEntry } from '@/core/queue/records';
import { isGivenUp } from '@/core/queue/rules';
import type { LocalDate } from '@/core/localDate';
import type { RoutePoint } from '@/running/records';

import type { ShareAttachment } from './attachments';

export const LONGEST_CAPTION = 500;

export type ActivityPostKind = 'run' | 'text' | 'achievement';

export interface PostMediaItem {
  id: string;
  type: 'image' | 'video';
  /** "pending" until it is on the server; then "ready", "failed", or another word while it is being processed. */
  status: string;
  order: number;
  imageUrl: string | null;
  thumbnailUrl: string | null;
  videoUrl: string | null;
  hlsUrl: string | null;
  hlsReady: boolean;
  hlsVersion: string | null;
  width: number | null;
  height: number | null;
  durationMs: number | null;
}

/** A post as the server sends it: screens read exactly these names. */
export interface ActivityPostCard {
  id: string;
  kind: ActivityPostKind;
  /** Null or empty where no run is shared. */
  runId: string | null;
  username: string;
  firstName: string;
  lastName: string;
  avatarUrl: string | null;
  level: number;
  caption: string;
  createdAt: string;
  runDate: LocalDate;
  runType: string;
  environment?: string;
  distanceKm: number;
  durationS: number;
  paceSPerKm: number | null;
  elevationGainM: number;
  elevationProfile?: number[];
  avgHr: number | null;
  media: PostMediaItem[];
  mapPreview: { status: string; url: string | null } | null;
  route: RoutePoint[];
  splits: number[];
  shoe: { name: string; kmLogged: number } | null;
  prKinds?: string[];
  raceDeltaS?: number | null;
  raceTargetTimeS?: number | null;
  meta?: { type: string; tier?: string; level?: number };
  likeCount: number;
  likedByMe: boolean;
  likers: { username: string; firstName: string; avatarUrl: string | null }[];
  commentCount: number;
  latestComment: { username: string; body: string } | null;
  isMine: boolean;
  /** The server doesn't have it yet. */
  pending?: boolean;
  pendingCreateEntryId?: string | null;
  /** Why the server didn't take it; it then waits for the person to decide. */
  failure?: string | null;
}

function meAuthorFields() {
  const { username, firstName, lastName, avatarUrl, level } = useProfileStore.getState();
  return { username: username ?? 'you', firstName: firstName ?? '', lastName: lastName ?? '', avatarUrl, level };
}

const stagedToMedia = (attachments: readonly ShareAttachment[]): PostMediaItem[] =>
  attachments.map(({ id, type, uri, width, height, durationMs = null }, order) => {
    const picture = type === 'image' ? uri : null;
    return {
      id,
      type,
      status: 'pending',
      order,
      imageUrl: picture,
      thumbnailUrl: picture,
      videoUrl: type === 'video' ? uri : null,
      hlsUrl: null,
      hlsReady: false,
      hlsVersion: null,
      width,
      height,
      durationMs,
    };
  });

interface PendingPost {
  clientId: string;
  caption: string;
  attachments?: readonly ShareAttachment[];
}

/** Stands for a post that the server doesn't have yet. */
export const makeOptimisticPostCard = (
  { clientId, caption, attachments = [] }: PendingPost,
  entry: OutboxEntry,
  overrides: Partial<ActivityPostCard> = {},
): ActivityPostCard => ({
  id: clientId,
  kind: 'text',
  runId: '',
  ...meAuthorFields(),
  caption,
  createdAt: new Date(entry.createdAt).toISOString(),
  runDate: '',
  runType: '',
  distanceKm: 0,
  durationS: 0,
  paceSPerKm: null,
  elevationGainM: 0,
  avgHr: null,
  media: stagedToMedia(attachments),
  mapPreview: null,
  route: [],
  splits: [],
  shoe: null,
  likeCount: 0,
  likedByMe: false,
  likers: [],
  commentCount: 0,
  latestComment: null,
  isMine: true,
  pending: true,
  pendingCreateEntryId: entry.id,
  failure: isGivenUp(entry) ? entry.lastError : null,
  ...overrides,
});
