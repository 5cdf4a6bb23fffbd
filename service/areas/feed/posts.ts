import type { Data } from '../../data';
import { defineTable } from '../../table';
import { removeMedia } from './postMedia';

/** What a post says and shows. */
export interface PostContent {
  caption: string;
  showMap: boolean;
  showSplits: boolean;
  /** In the order in which they are shown. */
  mediaIds: string[];
}

export interface Post {
  id: string;
  authorId: number;
  /** A run has one post at most. */
  runId: string;
  /** What others see; null until it is published. */
  published: PostContent | null;
  /** What it will show once it is published: its photos are still on their way. */
  draft: PostContent | null;
  /** When it was last published. */
  createdAt: string;
}

export const posts = defineTable<Post>('posts', String);

/** What others see of the post stays until the draft is published. A draft of an earlier, broken-off try ends here. */
export function openDraft(
  data: Data,
  uploadDir: string,
  run: { id: string; personId: number },
  content: Omit<PostContent, 'mediaIds'>,
): Readonly<Post> {
  const table = data.table(posts);
  const draft = { ...content, mediaIds: [] };
  const known = table.find(({ runId }) => runId === run.id);
  if (!known) {
    return table.insert({ authorId: run.personId, runId: run.id, published: null, draft, createdAt: '' });
  }
  const former = known.draft?.mediaIds ?? [];
  const post = table.update(known.id, { draft });
  removeMedia(data, uploadDir, former);
  return post;
}

/** Publishing it once more changes nothing. */
export function publish(data: Data, uploadDir: string, post: Readonly<Post>, createdAt: string): Readonly<Post> {
  if (!post.draft) return post;
  const former = post.published?.mediaIds ?? [];
  const published = data.table(posts).update(post.id, { published: post.draft, draft: null, createdAt });
  removeMedia(data, uploadDir, former);
  return published;
}
