/*
 * Defines the shape of a post that the feed's cards and screens share, and turns loosely typed
 * server answers into it. An answer goes through normalizePost, which reads field by field and
 * hands media and people to helpers of their own. Missing lists become empty and missing parts
 * null, so widgets can test lengths and nulls without knowing the server's format. Cards waiting
 * in the outbox have the same shape, but are built elsewhere and also fill the optional fields at
 * the end.
 */
import { getFullUrl } from '@/core/api/address';
import { read } from '@/core/api/fields';
import type { LocalDate } from '@/core/localDate';
import { routeFrom, type RoutePoint } from '@/core/route';

export type ActivityPostKind = 'run' | 'text' | 'achievement';

/**
 * One photo or video, whether sent or still on the phone. While it waits, the addresses point at
 * the local copy, and a video has no picture yet.
 */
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

/** A post as its card shows it. */
export interface ActivityPostCard {
  /**
   * A waiting card has its clientId here; a card from the server has the server's id.
   */
  id: string;
  /** The viewer's own posts keep the name that their phone gave them. */
  clientId: string | null;
  kind: ActivityPostKind;
  /** Null or empty where no run is shared. */
  runId: string | null;
  username: string;
  firstName: string;
  lastName: string;
  avatarUrl: string | null;
  level: number;
  caption: string;
  /**
   * Must be readable by Date.parse: the post loader compares these times to tell whether a post
   * lies further down the feed than the page it has got.
   */
  createdAt: string;
  runDate: LocalDate;
  runType: string;
  environment: string;
  distanceKm: number;
  durationS: number;
  paceSPerKm: number | null;
  elevationGainM: number;
  elevationProfile: number[];
  avgHr: number | null;
  media: PostMediaItem[];
  /**
   * "pending" keeps the feed looking for the picture a few more times; the detail screen shows it
   * once the status is "ready" and there is a url.
   */
  mapPreview: { status: string; url: string | null } | null;
  route: RoutePoint[];
  splits: number[];
  shoe: { name: string; kmLogged: number } | null;
  prKinds: string[];
  raceDeltaS: number | null;
  raceTargetTimeS: number | null;
  meta: { type: string; tier: string; level: number | null } | null;
  likeCount: number;
  likedByMe: boolean;
  likers: { username: string; firstName: string; avatarUrl: string | null }[];
  commentCount: number;
  latestComment: { username: string; body: string } | null;
  isMine: boolean;
  /** The server doesn't have it yet. */
  pending?: boolean;
  /**
   * The id of the outbox entry behind a waiting card. normalizePost sets none of the fields from
   * `pending` on, so a card from the server carries no trace of the waiting.
   */
  pendingCreateEntryId?: string | null;
  /** Why the server didn't take it; it then waits for the person to decide. */
  failure?: string | null;
  /** The photo or video because of which it didn't. */
  refusedFile?: string;
}

/**
 * Anything but an array gives an empty list, and entries that aren't finite numbers drop out:
 * ['312', 'x', 305] becomes [312, 305]. Later entries then move up, so positions needn't match the
 * server's.
 */
const numbersIn = (list: unknown): number[] =>
  Array.isArray(list) ? list.map(Number).filter((number) => Number.isFinite(number)) : [];

/**
 * `order` is the medium's place in the list and stands in where the server names none. The type is
 * cast, not checked.
 */
export function normalizeMedium(medium: object, order: number): PostMediaItem {
  const { value, text, number } = read(medium);
  const address = (name: string) => getFullUrl(text(name));
  return {
    id: text('id'),
    type: text('type') as PostMediaItem['type'],
    status: text('status'),
    order: number('order', order),
    imageUrl: address('imageUrl'),
    thumbnailUrl: address('thumbnailUrl'),
    videoUrl: address('videoUrl'),
    hlsUrl: address('hlsUrl'),
    hlsReady: Boolean(value('hlsReady')),
    hlsVersion: text('hlsVersion', null),
    width: number('width', null),
    height: number('height', null),
    durationMs: number('durationMs', null),
  };
}

/**
 * Serves both the likers and the author, whose fields are spread into the card; a field added here
 * turns up in both.
 */
export function personOf(person: unknown) {
  const { text } = read(person);
  return { username: text('username'), firstName: text('firstName'), avatarUrl: getFullUrl(text('avatarUrl')) };
}

export function normalizePost(answer: unknown): ActivityPostCard {
  const { value, text, number, flag, list } = read(answer);
  // Keeps a part that is absent apart from one with empty fields: null makes the `&&` below give
  // null instead of an object.
  const part = (name: string) => (value(name) === undefined ? null : read(value(name)));
  const mapPreview = part('mapPreview');
  const shoe = part('shoe');
  const meta = part('meta');
  const latestComment = part('latestComment');
  // prKinds may come as one value or a list: '5k' becomes ['5k'], ['5k', '10k'] stays as it is,
  // and nothing becomes [].
  return {
    id: text('id'),
    clientId: text('clientId', null),
    kind: text('kind') as ActivityPostKind,
    runId: text('runId', null),
    ...personOf(answer),
    lastName: text('lastName'),
    level: number('level'),
    caption: text('caption'),
    createdAt: text('createdAt'),
    runDate: text('runDate'),
    runType: text('runType'),
    environment: text('environment'),
    distanceKm: number('distanceKm'),
    durationS: number('durationS'),
    paceSPerKm: number('paceSPerKm', null),
    elevationGainM: number('elevationGainM'),
    elevationProfile: numbersIn(value('elevationProfile')),
    avgHr: number('avgHr', null),
    media: list('media', normalizeMedium),
    mapPreview: mapPreview && { status: mapPreview.text('status'), url: getFullUrl(mapPreview.text('url')) },
    route: routeFrom(value('route')),
    splits: numbersIn(value('splits')),
    shoe: shoe && { name: shoe.text('name'), kmLogged: shoe.number('kmLogged') },
    prKinds: [value('prKinds') ?? []].flat().map(String),
    raceDeltaS: number('raceDeltaS', null),
    raceTargetTimeS: number('raceTargetTimeS', null),
    meta: meta && { type: meta.text('type'), tier: meta.text('tier'), level: meta.number('level', null) },
    likeCount: number('likeCount'),
    likedByMe: flag('likedByMe'),
    likers: list('likers', personOf),
    commentCount: number('commentCount'),
    latestComment: latestComment && { username: latestComment.text('username'), body: latestComment.text('body') },
    isMine: flag('isMine'),
  };
}
