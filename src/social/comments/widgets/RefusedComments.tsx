/*
 * Lists the comment actions that the queue holds as failed, one notice for each entry: first new
 * comments and replies, then deletions. The entries are fetched by the kind of the queueing
 * action, and that kind decides to which type the payload is cast. With nothing failed, an empty
 * fragment is drawn.
 */
import { StyleSheet, View } from 'react-native';

import { useFailedActions } from '@/core/queue/state';
import { space } from '@/shell/theme';
import { FailedNotice } from '@/shell/widgets/waiting/FailedNotice';

import { queueComment, queueDelete, queueReply, type CommentDelete } from '../actions';
import type { CommentDraft } from '../records';

/** Comments and their deletions, on whatever it was: nobody may ever open that again, and it may be gone. */
export function RefusedComments() {
  const comments = useFailedActions(queueComment.kind);
  const replies = useFailedActions(queueReply.kind);
  const deletions = useFailedActions(queueDelete.kind);
  return (
    <>
      {[...comments, ...replies].map((entry) => (
        <View key={entry.id} style={styles.place}>
          <FailedNotice text={`Your comment “${(entry.payload as CommentDraft).body}” isn’t posted.`} entry={entry} />
        </View>
      ))}
      {deletions.map((entry) => {
        // Just the first comment of `gone` is quoted. Without `gone`, or with an empty list,
        // `comment` is undefined and the general sentence stands in.
        const [comment] = (entry.payload as CommentDelete).gone ?? [];
        const text = comment ? `The comment “${comment.body}” isn’t deleted.` : 'A comment isn’t deleted.';
        return (
          <View key={entry.id} style={styles.place}>
            <FailedNotice text={text} entry={entry} keepLabel="Keep comment" />
          </View>
        );
      })}
    </>
  );
}

const styles = StyleSheet.create({ place: { paddingHorizontal: space.l, paddingBottom: space.s } });
