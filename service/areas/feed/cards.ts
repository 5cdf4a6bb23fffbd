import type { FastifyRequest } from 'fastify';

import type { Data } from '../../data';
import { addressAt } from '../../paging';
import { people } from '../people/records';
import { newRecords } from '../running/bests';
import { mapPreviewOf } from '../running/pictures';
import { paceOf, runs, runsOf, shoes, type RunRow } from '../running/records';
import { commentsOn } from './comments';
import { mediumRecord, postMedia } from './postMedia';
import type { Post } from './posts';

function shoeOf(data: Data, { shoeId, personId }: Readonly<RunRow>) {
  const shoe = shoeId === null ? undefined : data.table(shoes).get(shoeId);
  if (!shoe) return null;
  const worn = runsOf(data, personId).filter((run) => run.shoeId === shoeId);
  return { name: shoe.name, kmLogged: Math.round(worn.reduce((metres, run) => metres + run.distanceM, 0) / 1000) };
}

/** The records that the run set on its day. */
const recordsOf = (data: Data, run: Readonly<RunRow>) =>
  newRecords(
    runsOf(data, run.personId).filter((other) => other.date < run.date),
    [run],
  );

/** A published post as the app shows it; undefined when its run is gone. */
export function postCard(data: Data, request: FastifyRequest, post: Readonly<Post>) {
  const run = data.table(runs).get(post.runId);
  const author = data.table(people).get(post.authorId);
  const { published } = post;
  if (!run || !author || !published) return undefined;

  const address = (path: string) => addressAt(request, path).href;
  const preview = published.showMap ? mapPreviewOf(run) : null;
  return {
    id: post.id,
    kind: 'run',
    runId: run.id,
    username: author.username,
    firstName: author.firstName,
    lastName: author.lastName,
    avatarUrl: author.avatarUrl && address(author.avatarUrl),
    level: author.level,
    caption: published.caption,
    createdAt: post.createdAt,
    runDate: run.date,
    runType: run.runType,
    environment: run.environment,
    distanceKm: run.distanceM / 1000,
    durationS: run.durationS,
    paceSPerKm: paceOf(run),
    elevationGainM: run.elevationGainM,
    elevationProfile: run.elevationProfile,
    avgHr: run.avgHr,
    media: published.mediaIds
      .flatMap((id) => data.table(postMedia).get(id) ?? [])
      .map((medium, order) => mediumRecord(medium, order, address)),
    mapPreview: preview && { ...preview, url: address(preview.url) },
    route: published.showMap ? run.route : [],
    splits: published.showSplits ? run.splits : [],
    shoe: shoeOf(data, run),
    prKinds: recordsOf(data, run).map(({ kind }) => kind),
    raceDeltaS: null,
    raceTargetTimeS: null,
    likeCount: 0,
    likedByMe: false,
    likers: [],
    commentCount: commentsOn(data, 'run_post', post.id).length,
    latestComment: null,
    isMine: post.authorId === request.visitor?.id,
  };
}
