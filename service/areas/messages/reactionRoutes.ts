/*
 * Sets or removes the viewer's emoji on a plain message. Both routes end in `react`, which finds
 * the message, checks membership through its conversation, stores the new reactions, tells the
 * members and answers with the message as the viewer sees it.
 */
import type { Area } from '../../area';
import { record, text } from '../../input';
import { Refusal } from '../../refusal';
import { tellMembers } from './conversationRecord';
import { toMessageRecord } from './messageRecord';
import { messages, ownConversation } from './records';

type ById = { Params: { id: string } };

const readReaction = record({ emoji: text({ min: 1, max: 20 }) });

/** Reactions to plain messages. To encrypted ones people react with an encrypted message. */
export const area: Area = {
  routes(app, { data }) {
    const table = data.table(messages);

    const react = (viewerId: number, id: string, emoji: string | undefined) => {
      const message = table.get(id);
      if (!message) throw new Refusal(404, 'This message does not exist.');
      const conversation = ownConversation(data, viewerId, message.conversationId);
      const { plain } = message;
      // Comes after the membership check, so that outsiders get the 404 of `ownConversation` and
      // learn nothing about the message.
      if (!plain || plain.deletedAt) throw new Refusal(409, 'Nobody can react to this message like this.');
      // Takes out the viewer's old emoji in a copy, so the stored object stays untouched and a
      // person has one at most. With { 1: '👍', 2: '💪' }, viewer 1 deleting leaves { 2: '💪' }.
      const { [viewerId]: _, ...reactions } = plain.reactions;
      if (emoji !== undefined) reactions[viewerId] = emoji;
      const changed = table.update(id, { plain: { ...plain, reactions } });
      tellMembers(data, conversation, 'message.updated', changed);
      return toMessageRecord(data, viewerId)(changed);
    };

    app.post<ById>('/api/messages/messages/:id/reaction/', ({ body, params, viewer }) =>
      react(viewer.id, params.id, readReaction(body).emoji),
    );
    app.delete<ById>('/api/messages/messages/:id/reaction/', ({ params, viewer }) =>
      react(viewer.id, params.id, undefined),
    );
  },
};
