/*
 * Serves one feed that mixes exercise films with run posts that have media ready to show. The
 * route collects both kinds as entries of a date and a function that builds the record, so they
 * can be sorted together before their different records exist. `page` then gets the sorted entries
 * and a callback that calls that function. Posts are checked for visibility here, while
 * `publicExercises` chooses the exercises.
 */
import type { FastifyRequest } from 'fastify';

import type { Area } from '../../area';
import { newestFirst } from '../../clock';
import type { Data } from '../../data';
import { page } from '../../paging';
import { exerciseRecord, publicExercises, type Exercise } from '../exercises/records';
import { canSeeContent, people } from '../people/records';
import { publicRecord } from '../people/publicRecords';
import { postCard } from './cards';
import { postMedia } from './postMedia';
import { kindOf, posts, type Post } from './posts';

const authorOf = (data: Data, { visitor }: FastifyRequest, authorId: number) =>
  publicRecord(data, data.table(people).get(authorId)!, visitor);

const exerciseClip = (data: Data, request: FastifyRequest, exercise: Exercise) => ({
  feedKind: 'exercise_video',
  ...exerciseRecord(data, request.visitor, exercise),
  createdByProfile: authorOf(data, request, exercise.ownerId),
});

/**
 * Narrows the post card to media that are ready, so a post with one ready photo and one failed
 * video shows just the photo.
 */
function runClip(data: Data, request: FastifyRequest, post: Readonly<Post>) {
  const { media, ...card } = postCard(data, request, post);
  return {
    feedKind: 'run_post',
    ...card,
    media: media.filter(({ status }) => status === 'ready'),
    isOwner: card.isMine,
    createdByProfile: authorOf(data, request, post.authorId),
  };
}

/** Exercise films and the photos and videos of runs: everybody's, as far as the visitor may see what they do. */
export const area: Area = {
  routes(app, { data }) {
    // One ready item is enough. `published!` holds because the filter below calls this only after
    // it has found published content and an author.
    const hasMedia = (post: Readonly<Post>) =>
      kindOf(post) === 'run' &&
      post.published!.mediaIds.some((id) => data.table(postMedia).get(id)?.processingStatus === 'ready');

    app.get('/api/feed/media/', { config: { signIn: 'optional' } }, (request) => {
      const shownPosts = data.table(posts).filter((post) => {
        const author = post.published && data.table(people).get(post.authorId);
        return author ? canSeeContent(data, request.visitor, author) && hasMedia(post) : false;
      });
      const clips = [
        ...publicExercises(data, request.visitor).map((exercise) => ({
          createdAt: exercise.createdAt,
          toRecord: () => exerciseClip(data, request, exercise),
        })),
        ...shownPosts.map((post) => ({ createdAt: post.createdAt, toRecord: () => runClip(data, request, post) })),
      ];
      return page<(typeof clips)[number], object>(request, newestFirst(clips), (clip) => clip.toRecord());
    });
  },
};
