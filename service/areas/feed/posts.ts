import type { Data } from '../../data';
import { Refusal } from '../../refusal';
import { defineTable } from '../../table';
import { canSeeContent, people, type Person } from '../people/records';
import { removeCommentsOn } from './comments';
import { removeLikesOn } from './likes';
import { removeMedia } from './postMedia';

/** What a post says and shows. */
export interface PostContent {
  caption: string;
  showMap: boolean;
  showSplits: boolean;
  /** In the order in which they are shown. */
  mediaIds: string[];
}

export type Achievement = { type: 'promotion'; tier: string } | { type: 'level_up'; level: number };

export interface Post {
  id: string;
  authorId: number;
  /** The shared run, which has one post at most; null for every other post. */
  runId: string | null;
  /** What Kavel itself has to tell of somebody. */
  achievement: Achievement | null;
  /** The time that the runner of a race had wanted. */
  raceTargetTimeS: number | null;
  /** The phone's own name for it, by which a repeated create is known. */
  clientId: string | null;
  /** What others see; null until it is published. */
  published: PostContent | null;
  /** What it will show once it is published: its photos are still on their way. */
  draft: PostContent | null;
  /** When it was last published. */
  createdAt: string;
  /** From when on there is a picture of the run's way. */
  pictureAt: string;
  /** A deleted post is empty. It stays so that a create that comes late doesn't bring it back. */
  isDeleted: boolean;
}

export const NEW_POST: Omit<Post, 'id' | 'authorId'> = {
  runId: null,
  achievement: null,
  raceTargetTimeS: null,
  clientId: null,
  published: null,
  draft: null,
  createdAt: '',
  pictureAt: '',
  isDeleted: false,
};

export const posts = defineTable<Post>('posts', String, NEW_POST);

export const TEXT_ONLY: PostContent = { caption: '', showMap: false, showSplits: false, mediaIds: [] };

/** The pictures of ways are drawn one after the other. */
const PICTURE_TAKES_MS = 3000;

export const kindOf = ({ achievement, runId }: Readonly<Post>) =>
  achievement ? 'achievement' : runId === null ? 'text' : 'run';

/** The published post of that id, when the visitor may see what its author does. */
export function postFor(data: Data, visitor: Person | null, id: string): Readonly<Post> {
  const post = data.table(posts).get(id);
  const author = post?.published && data.table(people).get(post.authorId);
  if (!author || !canSeeContent(data, visitor, author)) throw new Refusal(404, 'This post does not exist.');
  return post;
}

/** One's own post, also when it isn't published yet or is deleted. */
export function ownPost(data: Data, viewer: Person, id: string): Readonly<Post> {
  const post = data.table(posts).get(id);
  if (post?.authorId !== viewer.id) throw new Refusal(404, 'This post does not exist.');
  return post;
}

/** What an earlier try of the same create has made, even if it is deleted by now. */
export const postCreatedAs = (data: Data, authorId: number, clientId: string | null) =>
  clientId === null
    ? undefined
    : data.table(posts).find((post) => post.authorId === authorId && post.clientId === clientId);

export const postOfRun = (data: Data, runId: string) =>
  data.table(posts).find((post) => post.runId === runId && !post.isDeleted);

/**
 * What others see of the run's post stays until the draft is published. A draft of an earlier, broken-off try ends here.
 */
export function openDraft(
  data: Data,
  uploadDir: string,
  {
    content,
    ...about
  }: Pick<Post, 'authorId' | 'clientId' | 'raceTargetTimeS'> & {
    runId: string;
    content: Omit<PostContent, 'mediaIds'>;
  },
): Readonly<Post> {
  const table = data.table(posts);
  const draft = { ...content, mediaIds: [] };
  const known = postOfRun(data, about.runId);
  if (!known) return table.insert({ ...NEW_POST, ...about, draft });
  const former = known.draft?.mediaIds ?? [];
  const post = table.update(known.id, { ...about, draft });
  removeMedia(data, uploadDir, former);
  return post;
}

/** Publishing it once more changes nothing. */
export function publish(data: Data, uploadDir: string, post: Readonly<Post>): Readonly<Post> {
  if (!post.draft) return post;
  const former = post.published?.mediaIds ?? [];
  const time = Date.now();
  const published = data.table(posts).update(post.id, {
    published: post.draft,
    draft: null,
    createdAt: new Date(time).toISOString(),
    pictureAt: new Date(time + PICTURE_TAKES_MS).toISOString(),
  });
  removeMedia(data, uploadDir, former);
  return published;
}

/** With its files, and all that others said of it. */
export function deletePost(data: Data, uploadDir: string, { id, draft, published }: Readonly<Post>): void {
  const media = [draft, published].flatMap((content) => content?.mediaIds ?? []);
  data.table(posts).update(id, { isDeleted: true, draft: null, published: null });
  removeMedia(data, uploadDir, media);
  removeCommentsOn(data, 'run_post', id);
  removeLikesOn(data, 'post', id);
}
