/*
 * Fills the feed with the demo community's posts, first those about runs, then the text posts,
 * each with its media, comments and likes. People, follows and runs must be in the tables before,
 * because posts are tied to them by lookup. One random generator is handed through all steps, so
 * an additional draw anywhere changes the times and likes of what comes after it.
 */
import { now } from '../../../clock';
import type { Data } from '../../../data';
import { FILM_FILES } from '../../../media/film';
import { noFilm } from '../../../media/videoWork';
import { randomFrom } from '../../../random';
import { follows, people, personNamed } from '../../people/records';
import { runsOf, type RunRow } from '../../running/records';
import { comments, NEW_COMMENT } from '../comments';
import { setLike } from '../likes';
import { postMedia, type PostMedium } from '../postMedia';
import { NEW_POST, posts, TEXT_ONLY, type Post } from '../posts';
import type { DemoPost, DemoRunPost } from './posts';
import { DEMO_RUN_POSTS } from './runPosts';
import { DEMO_TEXT_POSTS } from './textPosts';

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;
/** Whoever opens the app for the first time still finds posts to give kudos to. */
const UNSEEN_MS = 48 * HOUR_MS;

/**
 * Never gives a moment that is still to come: 30 minutes after something that happened 10 minutes
 * ago becomes now.
 */
const later = (time: string, ms: number) => {
  const moment = new Date(Date.parse(time) + ms).toISOString();
  return moment < now() ? moment : now();
};

/**
 * The place counts from one, so "long 2" takes index 1, which relies on `runsOf` giving the latest
 * run first. A long run on a treadmill counts only as "treadmill". With too few runs of the kind
 * the result is undefined and `seedFeed` skips the post.
 */
function runOf(data: Data, { by, run }: DemoRunPost): Readonly<RunRow> | undefined {
  const [kind, place] = run.split(' ');
  const isKind = ({ environment, runType }: Readonly<RunRow>) =>
    environment === 'treadmill' ? kind === 'treadmill' : kind === runType;
  return runsOf(data, personNamed(data, by).id).filter(isKind)[Number(place) - 1];
}

function addMedia(data: Data, postId: string, { film, photos = [] }: DemoPost, hasBrokenVideo = false): string[] {
  // Starts from a medium with neither film nor photo, so callers give only what differs. `postId`
  // comes last and can't be replaced by them.
  const add = (medium: Partial<PostMedium>) =>
    data.table(postMedia).insert({ ...noFilm, photo: null, durationMs: null, clientId: '', ...medium, postId }).id;
  const ids = photos.map((name) => add({ photo: { file: `${name}.jpg`, isDemo: true, width: null, height: null } }));
  if (film) ids.push(add({ film: { id: film, isDemo: true, files: [...FILM_FILES] } }));
  if (hasBrokenVideo) {
    ids.push(add({ processingStatus: 'failed', processingError: 'This file is not a video that can be played.' }));
  }
  return ids;
}

/** One after the other, some time apart. Whose post it is likes every other one. */
function addComments(data: Data, post: Readonly<Post>, said: DemoPost['comments'], random: () => number): void {
  // Shared by all calls of `add` below, so comments and replies form one sequence, each 2 to 52
  // minutes after the one before until `later` stops them at the present.
  let createdAt = post.createdAt;
  const add = ([by, body]: readonly string[], parentId: string | null) => {
    createdAt = later(createdAt, (2 + random() * 50) * MINUTE_MS);
    const authorId = personNamed(data, by!).id;
    const target = { targetType: 'run_post', targetId: post.id } as const;
    const { id } = data
      .table(comments)
      .insert({ ...NEW_COMMENT, ...target, parentId, authorId, body: body!, createdAt });
    // A draw for each comment, so it is half of them on average. The author's own comments get no
    // like and use up no draw.
    if (authorId !== post.authorId && random() < 0.5) setLike(data, 'comment', id, post.authorId, true);
    return id;
  };
  for (const [by, words, ...answers] of said ?? []) {
    const parentId = add([by, words], null);
    for (const answer of answers) add(answer, parentId);
  }
}

/** From most of those who follow its author. */
function addKudos(data: Data, post: Readonly<Post>, random: () => number): void {
  const isNew = Date.now() - Date.parse(post.createdAt) < UNSEEN_MS;
  for (const { accepted, followedId, followerId } of data.table(follows).all()) {
    if (followedId !== post.authorId || !accepted) continue;
    const isUnseen = isNew && data.table(people).get(followerId)!.isDemoAccount;
    // The draw stands first, so it is made for demo accounts on new posts too. Whether a post
    // counts as new therefore doesn't shift the draws for the other followers.
    if (random() < 0.75 && !isUnseen) setLike(data, 'post', post.id, followerId, true);
  }
}

/** What the demo community has shared in the last six weeks. */
export function seedFeed(data: Data): void {
  const random = randomFrom(11);
  const add = (demo: DemoPost & { hasBrokenVideo?: boolean }, about: Partial<Post>, createdAt: string) => {
    const authorId = personNamed(data, demo.by).id;
    // The post is inserted first because its media need its id. `pictureAt` stands before `about`,
    // so a post that waits for its picture can set a later time.
    const post = data.table(posts).insert({ ...NEW_POST, pictureAt: createdAt, ...about, authorId, createdAt });
    const mediaIds = addMedia(data, post.id, demo, demo.hasBrokenVideo);
    // `about.published` brings the choices for map and splits; caption and media are then laid
    // over it.
    const shown = { ...TEXT_ONLY, ...about.published, caption: demo.caption ?? '', mediaIds };
    addComments(data, data.table(posts).update(post.id, { published: shown }), demo.comments, random);
    addKudos(data, post, random);
  };

  for (const demo of DEMO_RUN_POSTS) {
    const run = runOf(data, demo);
    if (!run) continue;
    // A run of 3600 seconds is posted 65 to 155 minutes after its `createdAt`, or now if that is
    // still to come.
    add(
      demo,
      {
        runId: run.id,
        raceTargetTimeS: demo.goalTimeS ?? null,
        published: { ...TEXT_ONLY, showMap: !demo.hidesMap, showSplits: true },
        ...(demo.waitsForPicture && { pictureAt: new Date(Date.now() + MINUTE_MS).toISOString() }),
      },
      later(run.createdAt, run.durationS * 1000 + (5 + random() * 90) * MINUTE_MS),
    );
  }
  for (const demo of DEMO_TEXT_POSTS) {
    const createdAt = new Date(Date.now() - demo.hoursAgo * HOUR_MS).toISOString();
    add(demo, { achievement: demo.achievement ?? null }, createdAt);
  }
}
