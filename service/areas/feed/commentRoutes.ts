/*
 * Answers the requests that list, read, write, like and delete comments on exercises and run
 * posts. Apart from the repeated delete of a deleted comment, each route passes `targetFor` before
 * it reads out or changes a comment, so a hidden target hides its comments as well. Creating a
 * comment and replying share `add`, liking and unliking share `like`, and `commentRecord` shapes
 * what goes back to the app. Reading is open to visitors without an account.
 */
import type { FastifyRequest } from 'fastify';

import type { Area } from '../../area';
import { newestFirst, now } from '../../clock';
import type { Data } from '../../data';
import { id, inCamelCase, nullable, oneOf, optional, record, text } from '../../input';
import { page } from '../../paging';
import { Refusal } from '../../refusal';
import { people, type Person } from '../people/records';
import { comments, commentsOn, deleteComment, NEW_COMMENT, type Comment } from './comments';
import { targetFor, type CommentTarget } from './commentTargets';
import { likesOn, setLike } from './likes';
import { tellOfComment, tellOfCommentLike } from './news';

const aboutWhat = { targetType: oneOf('exercise', 'run_post'), targetId: id };
const said = {
  body: text({ min: 1, max: 2000 }),
  clientId: optional(nullable(id, null), null),
};
/**
 * A reply names no target of its own: it takes over that of the comment it answers, so the two
 * can't differ.
 */
const readTarget = record(aboutWhat);
const readComment = record({ ...aboutWhat, ...said });
const readReply = record(said);

/**
 * `commentsOn` already leaves out deleted comments and sorts oldest first, so both hold for
 * replies too.
 */
const repliesTo = (data: Data, { id: parentId, targetId, targetType }: Readonly<Comment>) =>
  commentsOn(data, targetType, targetId).filter((one) => one.parentId === parentId);

/** A comment as the app reads it. */
function commentRecord(data: Data, visitor: Person | null, comment: Readonly<Comment>, target: CommentTarget) {
  // These two are taken out of `rest` so that they aren't passed on as they are: the author
  // becomes an object, and `clientId` is shown only to whoever wrote the comment.
  const { authorId, clientId, ...rest } = comment;
  const author = data.table(people).get(authorId)!;
  const likes = likesOn(data, 'comment', comment.id);
  // Without a visitor this compares a number with undefined, which is false, so someone who isn't
  // signed in owns nothing.
  const isMine = authorId === visitor?.id;
  return {
    ...rest,
    // By it the author's phone knows what it has written itself.
    clientId: isMine ? clientId : null,
    author: { id: authorId, username: author.username, avatarUrl: author.avatarUrl },
    status: comment.deletedAt === null ? 'active' : 'deleted',
    replyCount: comment.parentId === null ? repliesTo(data, comment).length : 0,
    likeCount: likes.length,
    likedByMe: likes.some(({ personId }) => personId === visitor?.id),
    viewerCanEdit: isMine,
    viewerCanDelete: isMine || target.ownerId === visitor?.id,
    editedAt: null,
    updatedAt: comment.createdAt,
  };
}

type ById = { Params: { id: string } };

export const area: Area = {
  routes(app, { data }) {
    const table = data.table(comments);
    const config = { signIn: 'optional' } as const;

    /** The comment of that id with what it is about, when the visitor may see that. */
    const commentFor = ({ params, visitor }: FastifyRequest<ById>) => {
      // Deleted comments stay in the table, so finding a row isn't enough. Both cases get the same
      // 404.
      const comment = table.get(params.id);
      if (!comment || comment.deletedAt !== null) throw new Refusal(404, 'This comment does not exist.');
      return { comment, target: targetFor(data, visitor, comment) };
    };

    app.get('/api/comments/', { config }, (request) => {
      const about = readTarget(inCamelCase(request.query));
      const target = targetFor(data, request.visitor, about);
      // Replies are left out here and only counted in `replyCount`; the app fetches them by the
      // route for replies.
      const listed = commentsOn(data, about.targetType, about.targetId).filter(({ parentId }) => parentId === null);
      return page(request, newestFirst(listed), (one) => commentRecord(data, request.visitor, one, target));
    });

    app.get<ById>('/api/comments/:id/', { config }, (request) => {
      const { comment, target } = commentFor(request);
      // The parent's id is in this answer twice, as `parentId` from the record and as `parent_id`.
      return { ...commentRecord(data, request.visitor, comment, target), parent_id: comment.parentId };
    });

    /** All at once: they are read from the first one on, and nobody asks for a second page. */
    app.get<ById>('/api/comments/:id/replies/', { config }, (request) => {
      const { comment, target } = commentFor(request);
      const replies = repliesTo(data, comment);
      const results = replies.map((one) => commentRecord(data, request.visitor, one, target));
      return { results, next: null, count: results.length };
    });

    const add = (
      viewer: Person,
      target: CommentTarget,
      given: Pick<Comment, 'body' | 'clientId' | 'targetId' | 'targetType'> & Partial<Comment>,
    ) => {
      // A create is known by its author together with `clientId`, so two people may use the same
      // one. The search covers deleted rows as well, which is why a late repeat gets the deleted
      // comment back. With a null `clientId` nothing is looked up and each request inserts a
      // comment.
      const isSame = (one: Readonly<Comment>) => one.authorId === viewer.id && one.clientId === given.clientId;
      let comment = given.clientId === null ? undefined : table.find(isSame);
      if (!comment) {
        const body = given.body.trim();
        if (body === '') throw new Refusal(400, 'Write something first.');
        // The order of the spreads matters: `given` replaces the null `parentId` for a reply, and
        // the trimmed `body` replaces the one in `given`. News goes out only on this path, so a
        // repeated create tells nobody again.
        comment = table.insert({ ...NEW_COMMENT, ...given, body, authorId: viewer.id, createdAt: now() });
        tellOfComment(data, viewer, comment, target);
      }
      return commentRecord(data, viewer, comment, target);
    };

    app.post('/api/comments/', ({ body, viewer }, reply) => {
      const given = readComment(inCamelCase(body));
      reply.code(201);
      return add(viewer, targetFor(data, viewer, given), given);
    });

    app.post<ById>('/api/comments/:id/replies/', (request, reply) => {
      const { comment, target } = commentFor(request);
      const { targetId, targetType } = comment;
      // An answer to a reply stands beside it.
      const parentId = comment.parentId ?? comment.id;
      reply.code(201);
      return add(request.viewer, target, { ...readReply(inCamelCase(request.body)), targetId, targetType, parentId });
    });

    // The like is stored before the record is built, so `likeCount` and `likedByMe` in the answer
    // already include the change. Taking a like back sends no news.
    const like = (request: FastifyRequest<ById>, isLiked: boolean) => {
      const { viewer } = request;
      const { comment, target } = commentFor(request);
      setLike(data, 'comment', comment.id, viewer.id, isLiked);
      if (isLiked) tellOfCommentLike(data, viewer, comment);
      return commentRecord(data, viewer, comment, target);
    };
    app.post<ById>('/api/comments/:id/like/', (request) => like(request, true));
    app.delete<ById>('/api/comments/:id/like/', (request) => like(request, false));

    app.delete<ById>('/api/comments/:id/', (request, reply) => {
      const { viewer } = request;
      // This has to come before `commentFor`, which refuses deleted comments with a 404. A
      // repeated delete thus succeeds, while an id that was never there still gets the 404.
      if (table.get(request.params.id)?.deletedAt) return reply.code(204).send();
      const { comment, target } = commentFor(request);
      if (comment.authorId !== viewer.id && target.ownerId !== viewer.id) {
        throw new Refusal(403, 'Only its author can delete this comment.');
      }
      deleteComment(data, comment, now());
      return reply.code(204).send();
    });
  },
};
