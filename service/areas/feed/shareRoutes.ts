/*
 * Turns a run into a post on the feed, either in one step or through a draft that can take photos
 * before it is published. Both ways go through `draftOf`, which checks the owner, gives back the
 * post already made under the same `clientId`, and otherwise opens a draft. Taking back a share
 * deletes the post and leaves the run.
 */
import type { FastifyRequest } from 'fastify';

import type { Area } from '../../area';
import { flag, id, inCamelCase, nullable, optional, record, text } from '../../input';
import { Refusal } from '../../refusal';
import { goalOf } from '../running/goals';
import { runs, type RunRow } from '../running/records';
import type { Data } from '../../data';
import { postCard } from './cards';
import { deletePost, openDraft, postCreatedAs, postOfRun, publish, type Post } from './posts';

const readShare = record({
  caption: optional(text(), ''),
  showMap: optional(flag, true),
  showSplits: optional(flag, true),
  clientId: optional(nullable(id, null), null),
});

type ById = { Params: { id: string } };

/** The goal changes after the race, so the post keeps what it was on that day. */
function targetTimeOf(data: Data, { date, distanceM, personId, runType }: Readonly<RunRow>): number | null {
  const goal = goalOf(data, personId);
  const isGoal = runType === 'race' && goal?.goalType === 'race' && goal.raceDate === date;
  // The tolerance is 5% of the distance run, not of the goal's: 10,400 m may be off by 520 m, so
  // it matches a 10,000 m goal.
  return isGoal && Math.abs(distanceM - goal.raceDistanceM!) <= 0.05 * distanceM ? goal.targetTimeS : null;
}

/** Runs on the feed. A phone that heard no answer does all of it again, from the draft on. */
export const area: Area = {
  routes(app, { data, uploadDir }) {
    const draftOf = ({ params, viewer, body }: FastifyRequest<ById>): Readonly<Post> => {
      const run = data.table(runs).get(params.id);
      // A missing run has no `personId` and fails the same comparison, so both cases end in one
      // 404.
      if (run?.personId !== viewer.id) throw new Refusal(404, 'This run does not exist.');
      const { clientId, ...content } = readShare(inCamelCase(body));
      const known = postCreatedAs(data, viewer.id, clientId);
      if (known) return known;
      // The target kept in an earlier post of this run wins; only when there is none is today's
      // goal looked at.
      const raceTargetTimeS = postOfRun(data, run.id)?.raceTargetTimeS ?? targetTimeOf(data, run);
      return openDraft(data, uploadDir, { authorId: viewer.id, runId: run.id, clientId, raceTargetTimeS, content });
    };

    app.post<ById>('/api/running/runs/:id/share/', (request) => ({
      post: postCard(data, request, publish(data, uploadDir, draftOf(request))),
    }));
    app.post<ById>('/api/running/runs/:id/share/draft/', (request) => ({ postId: draftOf(request).id }));

    app.delete<ById>('/api/running/runs/:id/share/', ({ params, viewer }, reply) => {
      const post = postOfRun(data, params.id);
      // Somebody else's post is left alone, and the answer is 204 either way.
      if (post?.authorId === viewer.id) deletePost(data, uploadDir, post);
      reply.code(204).send();
    });
  },
};
