import type { FastifyRequest } from 'fastify';

import { now } from '../../clock';
import type { Data } from '../../data';
import { addressAt } from '../../paging';
import { people, type Person } from '../people/records';
import { newRecords } from '../running/bests';
import { mapPreviewOf } from '../running/pictures';
import { paceOf, runs, runsOf, shoes, type RunRow } from '../running/records';
import { commentsOn } from './comments';
import { likesOn } from './likes';
import { mediumRecord, postMedia } from './postMedia';
import { kindOf, TEXT_ONLY, type Post, type PostContent } from './posts';

type ToAddress = (path: string) => string;

/** How many of those who liked a post are shown on it. */
const SHOWN_LIKERS = 3;

function shoeOf(data: Data, { shoeId, personId }: Readonly<RunRow>) {
  const shoe = shoeId === null ? undefined : data.table(shoes).get(shoeId);
  if (!shoe) return null;
  const worn = data.table(runs).filter((run) => run.personId === personId && run.shoeId === shoeId);
  return { name: shoe.name, kmLogged: Math.round(worn.reduce((metres, run) => metres + run.distanceM, 0) / 1000) };
}

/** The records that the run set when it was run. Of those of one day, the first to be saved came first. */
const recordsOf = (data: Data, run: Readonly<RunRow>) =>
  newRecords(
    runsOf(data, run.personId).filter(
      ({ createdAt, date }) => date < run.date || (date === run.date && createdAt < run.createdAt),
    ),
    [run],
  );

function mapPreview(run: Readonly<RunRow>, { pictureAt }: Readonly<Post>, address: ToAddress) {
  const preview = mapPreviewOf(run);
  if (!preview) return null;
  return pictureAt > now() ? { status: 'pending', url: null } : { ...preview, url: address(preview.url) };
}

/** What the card of a post without a run has in the places of its figures. */
const NO_RUN = {
  runId: null,
  runDate: '',
  runType: '',
  environment: 'outdoor',
  distanceKm: 0,
  durationS: 0,
  paceSPerKm: null,
  elevationGainM: 0,
  avgHr: null,
  mapPreview: null,
  route: [],
  splits: [],
  shoe: null,
  prKinds: [],
  raceDeltaS: null,
  raceTargetTimeS: null,
};

const runFigures = (
  data: Data,
  run: Readonly<RunRow>,
  post: Readonly<Post>,
  shown: PostContent,
  address: ToAddress,
) => ({
  runId: run.id,
  runDate: run.date,
  runType: run.runType,
  environment: run.environment,
  distanceKm: run.distanceM / 1000,
  durationS: run.durationS,
  paceSPerKm: paceOf(run),
  elevationGainM: run.elevationGainM,
  elevationProfile: run.elevationProfile,
  avgHr: run.avgHr,
  mapPreview: shown.showMap ? mapPreview(run, post, address) : null,
  route: shown.showMap ? run.route : [],
  splits: shown.showSplits ? run.splits : [],
  shoe: shoeOf(data, run),
  prKinds: recordsOf(data, run).map(({ kind }) => kind),
  raceDeltaS: post.raceTargetTimeS && run.durationS - post.raceTargetTimeS,
  raceTargetTimeS: post.raceTargetTimeS,
});

/** Who liked it, the first one first. */
export const likersOf = (data: Data, request: FastifyRequest, post: Readonly<Post>) =>
  likesOn(data, 'post', post.id)
    .flatMap(({ personId }) => data.table(people).get(personId) ?? [])
    .map((liker) => personOn(request, liker));

const personOn = (request: FastifyRequest, { username, firstName, lastName, avatarUrl, level }: Readonly<Person>) => ({
  username,
  firstName,
  lastName,
  avatarUrl: avatarUrl && addressAt(request, avatarUrl).href,
  level,
});

/** A post as the app shows it. A deleted one is empty. */
export function postCard(data: Data, request: FastifyRequest, post: Readonly<Post>) {
  const shown = post.published ?? TEXT_ONLY;
  const run = post.runId === null ? undefined : data.table(runs).get(post.runId);
  const address: ToAddress = (path) => addressAt(request, path).href;
  const likes = likesOn(data, 'post', post.id);
  const said = commentsOn(data, 'run_post', post.id);
  const latest = said.at(-1);
  const isMine = post.authorId === request.visitor?.id;
  return {
    id: post.id,
    // By it the author's phone knows what it has posted itself. A draft's name says nothing of what is public.
    clientId: isMine && !post.draft ? post.clientId : null,
    kind: kindOf(post),
    ...personOn(request, data.table(people).get(post.authorId)!),
    caption: shown.caption,
    createdAt: post.createdAt,
    ...(run ? runFigures(data, run, post, shown, address) : NO_RUN),
    ...(post.achievement && { meta: post.achievement }),
    media: shown.mediaIds
      .flatMap((id) => data.table(postMedia).get(id) ?? [])
      .map((medium, order) => mediumRecord(medium, order, address)),
    likeCount: likes.length,
    likedByMe: likes.some(({ personId }) => personId === request.visitor?.id),
    likers: likersOf(data, request, post).slice(0, SHOWN_LIKERS),
    commentCount: said.length,
    latestComment: latest
      ? { username: data.table(people).get(latest.authorId)?.username ?? '', body: latest.body }
      : null,
    isMine,
  };
}
