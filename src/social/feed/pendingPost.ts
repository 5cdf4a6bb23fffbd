/*
 * Builds the card that stands in the feed while a post waits in the outbox. The author comes from
 * the profile store, the files from their copies on the phone, and text, time and failure from the
 * post and its outbox entry. Overrides are spread last, so a shared run can replace the neutral
 * text-post values, for instance its kind and runId.
 */
import { useProfileStore } from '@/core/profile/store';
import type { OutboxEntry } from '@/core/queue/records';
import { isGivenUp } from '@/core/queue/rules';
import { useRunningStore } from '@/running/store';
import type { ShareAttachment } from '@/shell/posting/attachments';
import { findRefused } from './actions/refusedFiles';
import type { ActivityPostCard, PostMediaItem } from './records';

/**
 * A snapshot of the profile at the moment of the call: a card already made doesn't follow later
 * changes to it.
 */
function meAuthorFields() {
  const { username, firstName, lastName, avatarUrl, level } = useProfileStore.getState();
  return { username: username ?? 'you', firstName: firstName ?? '', lastName: lastName ?? '', avatarUrl, level };
}

/**
 * Each medium keeps its attachment's id, which lets refusedFile point at the right one. Sizes left
 * undefined become null.
 */
const stagedToMedia = (attachments: readonly ShareAttachment[], status: string): PostMediaItem[] =>
  attachments.map(({ id, type, uri, width = null, height = null, durationMs = null }, order) => {
    // An image serves as its own thumbnail; a video has no still picture here, so both picture
    // fields stay null.
    const picture = type === 'image' ? uri : null;
    return {
      id,
      type,
      status,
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

/** What a waiting share shows of its run. */
export type SharedFigures = Pick<
  ActivityPostCard,
  'runDate' | 'runType' | 'environment' | 'distanceKm' | 'durationS' | 'paceSPerKm'
>;

/**
 * Gives undefined when the run isn't in the store. Metres become kilometres, so 5230 gives 5.23;
 * time and pace pass unchanged.
 */
export function figuresOfRun(runId: string): SharedFigures | undefined {
  const run = useRunningStore.getState().runs.find(({ id }) => id === runId);
  return (
    run && {
      runDate: run.date,
      runType: run.run_type,
      environment: run.environment,
      distanceKm: run.distance_m / 1000,
      durationS: run.duration_s,
      paceSPerKm: run.pace_s_per_km,
    }
  );
}

/**
 * The clientId becomes the card's id as well.
 */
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
  clientId,
  kind: 'text',
  runId: '',
  ...meAuthorFields(),
  caption,
  createdAt: new Date(entry.createdAt).toISOString(),
  runDate: '',
  runType: '',
  environment: '',
  distanceKm: 0,
  durationS: 0,
  paceSPerKm: null,
  elevationGainM: 0,
  elevationProfile: [],
  avgHr: null,
  // After a refusal nothing is on its way any more: they are as they stand on this phone.
  media: stagedToMedia(attachments, isGivenUp(entry) ? 'ready' : 'pending'),
  mapPreview: null,
  route: [],
  splits: [],
  shoe: null,
  prKinds: [],
  raceDeltaS: null,
  raceTargetTimeS: null,
  meta: null,
  likeCount: 0,
  likedByMe: false,
  likers: [],
  commentCount: 0,
  latestComment: null,
  isMine: true,
  pending: true,
  pendingCreateEntryId: entry.id,
  failure: isGivenUp(entry) ? entry.lastError : null,
  refusedFile: isGivenUp(entry) ? findRefused(attachments, entry.lastError)?.id : undefined,
  ...overrides,
});
