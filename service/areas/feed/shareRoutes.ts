import type { FastifyRequest } from 'fastify';

import type { Area } from '../../area';
import { now } from '../../clock';
import { flag, optional, record, text } from '../../input';
import { noFilm, VideoWork } from '../../media/videoWork';
import { Refusal } from '../../refusal';
import { runs } from '../running/records';
import { postCard } from './cards';
import { deleteReceived, postMedia, receiveMedium, type PostMedium } from './postMedia';
import { openDraft, posts, publish, type Post } from './posts';

const MOST_MEDIA = 4;

const readShare = record({
  caption: optional(text(), ''),
  show_map: optional(flag, true),
  show_splits: optional(flag, true),
});

type ById = { Params: { id: string } };

/** Runs on the feed. A phone that heard no answer does all of it again, from the draft on. */
export const area: Area = {
  routes(app, { data, uploadDir }) {
    const table = data.table(posts);
    const media = data.table(postMedia);
    const work = new VideoWork(data, uploadDir, postMedia);
    app.addHook('onListen', async () => work.resume());
    app.addHook('onClose', () => work.stop());

    const draftOf = ({ params, viewer, body }: FastifyRequest<ById>) => {
      const run = data.table(runs).get(params.id);
      if (run?.personId !== viewer.id) throw new Refusal(404, 'This run does not exist.');
      const { caption, show_map: showMap, show_splits: showSplits } = readShare(body);
      return openDraft(data, uploadDir, run, { caption, showMap, showSplits });
    };
    const ownPost = ({ params, viewer }: FastifyRequest<ById>) => {
      const post = table.get(params.id);
      if (post?.authorId !== viewer.id) throw new Refusal(404, 'This post does not exist.');
      return post;
    };
    const published = (request: FastifyRequest, post: Readonly<Post>) => ({
      post: postCard(data, request, publish(data, uploadDir, post, now())),
    });

    app.post<ById>('/api/running/runs/:id/share/', (request) => published(request, draftOf(request)));
    app.post<ById>('/api/running/runs/:id/share/draft/', (request) => ({ postId: draftOf(request).id }));
    app.post<ById>('/api/running/posts/:id/publish/', (request) => published(request, ownPost(request)));

    /** Gives the new medium; undefined when the draft has it already. */
    const addToDraft = (
      { id: postId, draft }: Readonly<Post>,
      medium: Pick<PostMedium, 'clientId' | 'photo' | 'durationMs'>,
    ) => {
      if (!draft) throw new Refusal(409, 'This post is published already.');
      const attached = draft.mediaIds.flatMap((id) => media.get(id) ?? []);
      if (attached.some(({ clientId }) => clientId === medium.clientId)) return undefined;
      if (attached.length === MOST_MEDIA) throw new Refusal(400, `A post has ${MOST_MEDIA} photos or videos at most.`);
      const added = media.insert({ ...noFilm, ...medium, postId });
      table.update(postId, { draft: { ...draft, mediaIds: [...draft.mediaIds, added.id] } });
      return added;
    };

    app.post<ById>('/api/running/posts/:id/media/', async (request, reply) => {
      ownPost(request);
      const received = await receiveMedium(request, uploadDir);
      const { video, ...medium } = received;
      let added: Readonly<PostMedium> | undefined;
      try {
        // The draft may have changed while the files arrived.
        added = addToDraft(ownPost(request), medium);
      } finally {
        if (!added) await deleteReceived(uploadDir, received);
      }
      if (added && video) await work.add(added, video);
      reply.code(204);
    });
  },
};
