/*
 * Serves what the app does with posts: create, read, add media, publish, change, delete and like.
 * A post of text alone is created and published in one request; one with photos is created as a
 * draft, gets its media one by one, and is then published. Changes go through ownPost, while
 * reading and liking go through postFor, which also lets in others who may see the author's posts.
 * Requests may arrive twice, so each step first looks at what an earlier try has left.
 */
import type { FastifyRequest } from 'fastify';

import type { Area } from '../../area';
import { changes, flag, id, nullable, optional, record, text } from '../../input';
import { noFilm, VideoWork } from '../../media/videoWork';
import { Refusal } from '../../refusal';
import { likersOf, postCard } from './cards';
import { setLike } from './likes';
import { tellOfKudos } from './news';
import { readOffset, sliceFrom } from './offsets';
import { deleteReceived, postMedia, receiveMedium, type PostMedium } from './postMedia';
import { deletePost, NEW_POST, ownPost, postCreatedAs, postFor, posts, publish, TEXT_ONLY, type Post } from './posts';

const MOST_MEDIA = 4;

/**
 * Without a publish field the post goes out at once. Without a clientId, a repeated create can't
 * be recognised and makes a second post.
 */
const readPost = record({
  caption: optional(text(), ''),
  publish: optional(flag, true),
  clientId: optional(nullable(id, null), null),
});
const readCaption = changes({ caption: text() });

type ById = { Params: { id: string } };

/** What people do with a post, their own or another's, whatever it is about. */
export const area: Area = {
  routes(app, { data, uploadDir }) {
    const table = data.table(posts);
    const media = data.table(postMedia);
    const work = new VideoWork(data, uploadDir, postMedia);
    // Video work left over from before is taken up again only once the service listens, and is
    // stopped when it closes.
    app.addHook('onListen', async () => work.resume());
    app.addHook('onClose', () => work.stop());

    app.post('/api/running/posts/', (request) => {
      const { caption, clientId, publish: isWhole } = readPost(request.body);
      const { id: authorId } = request.viewer;
      // Comes before the check of the caption: a repeated create gets the post of the first try,
      // whatever it says now.
      let post = postCreatedAs(data, authorId, clientId);
      if (!post) {
        // A draft may be without words, because its photos are still to come.
        if (isWhole && caption.trim() === '') throw new Refusal(400, 'Write something, or add a photo.');
        // Also a post that goes out at once starts as a draft, since publish turns a draft into
        // what others see.
        post = table.insert({ ...NEW_POST, authorId, clientId, draft: { ...TEXT_ONLY, caption } });
      }
      return isWhole ? { post: postCard(data, request, publish(data, uploadDir, post)) } : { postId: post.id };
    });

    app.get<ById>('/api/running/posts/:id/', { config: { signIn: 'optional' } }, (request) =>
      postCard(data, request, postFor(data, request.visitor, request.params.id)),
    );

    /** Gives the new medium; undefined when the post has it already, or is deleted. */
    const addToDraft = (
      { id: postId, draft, isDeleted, published }: Readonly<Post>,
      medium: Pick<PostMedium, 'clientId' | 'photo' | 'durationMs'>,
    ) => {
      const attached = ((draft ?? published)?.mediaIds ?? []).flatMap((one) => media.get(one) ?? []);
      // Must stay ahead of the two refusals: a repeated upload of the fourth photo, or one that
      // comes after publishing, is then no error.
      if (isDeleted || attached.some(({ clientId }) => clientId === medium.clientId)) return undefined;
      if (!draft) throw new Refusal(409, 'This post is published already.');
      if (attached.length === MOST_MEDIA) throw new Refusal(400, `A post has ${MOST_MEDIA} photos or videos at most.`);
      const added = media.insert({ ...noFilm, ...medium, postId });
      // The new id goes to the end, so media are shown in the order in which they were added.
      table.update(postId, { draft: { ...draft, mediaIds: [...draft.mediaIds, added.id] } });
      return added;
    };

    app.post<ById>('/api/running/posts/:id/media/', async (request, reply) => {
      const { params, viewer } = request;
      // Asked before the files are read, so that nobody uploads to a post that isn't theirs.
      ownPost(data, viewer, params.id);
      const received = await receiveMedium(request, uploadDir);
      const { video, ...medium } = received;
      let added: Readonly<PostMedium> | undefined;
      try {
        // The draft may have changed while the files arrived.
        added = addToDraft(ownPost(data, viewer, params.id), medium);
      } finally {
        // Reached after a refusal as well as after a repeat; in both cases no row points to the
        // files.
        if (!added) await deleteReceived(uploadDir, received);
      }
      // The row comes first, because the video work belongs to it.
      if (added && video) await work.add(added, video);
      reply.code(204);
    });

    app.post<ById>('/api/running/posts/:id/publish/', (request) => {
      const post = publish(data, uploadDir, ownPost(data, request.viewer, request.params.id));
      return { post: postCard(data, request, post) };
    });

    app.patch<ById>('/api/running/posts/:id/caption/', (request) => {
      const { id: postId, published } = ownPost(data, request.viewer, request.params.id);
      if (!published) throw new Refusal(404, 'This post does not exist.');
      // Spreads the published content first, so that media and map settings stay as they are.
      const changed = table.update(postId, { published: { ...published, ...readCaption(request.body) } });
      return postCard(data, request, changed);
    });

    app.delete<ById>('/api/running/posts/:id/', ({ params, viewer }, reply) => {
      const post = ownPost(data, viewer, params.id);
      // Media, comments and likes went with the first delete; a repeat has nothing left to do.
      if (!post.isDeleted) deletePost(data, uploadDir, post);
      reply.code(204).send();
    });

    const like = (request: FastifyRequest<ById>, isLiked: boolean) => {
      const { params, viewer } = request;
      const post = postFor(data, viewer, params.id);
      setLike(data, 'post', post.id, viewer.id, isLiked);
      // Runs for a repeated like too, and leaves it to notifyOnce that the author hears of it
      // once.
      if (isLiked) tellOfKudos(data, viewer, post);
      return postCard(data, request, post);
    };
    app.post<ById>('/api/running/posts/:id/like/', (request) => like(request, true));
    app.delete<ById>('/api/running/posts/:id/like/', (request) => like(request, false));

    app.get<ById>('/api/running/posts/:id/likers/', { config: { signIn: 'optional' } }, (request) => {
      const post = postFor(data, request.visitor, request.params.id);
      // The likers are finished records already, so the last step hands them on unchanged.
      return sliceFrom(likersOf(data, request, post), readOffset(request.query), (liker) => liker);
    });
  },
};
