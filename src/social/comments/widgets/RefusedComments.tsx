import { StyleSheet, View } from 'react-native';

import { useFailedActions } from '@/core/queue/state';
import { space } from '@/shell/theme';
import { FailedNotice } from '@/shell/widgets/waiting/FailedNotice';

import { queueComment, queueReply } from '../actions';
import type { CommentDraft } from '../records';

/** On whatever they were: their author may never open that again, and it may be gone. */
export function RefusedComments() {
  const comments = useFailedActions(queueComment.kind);
  const replies = useFailedActions(queueReply.kind);
  return [...comments, ...replies].map((entry) => (
    <View key={entry.id} style={styles.place}>
      <FailedNotice text={`Your comment “${(entry.payload as CommentDraft).body}” isn’t posted.`} entry={entry} />
    </View>
  ));
}

const styles = StyleSheet.create({ place: { paddingHorizontal: space.l, paddingBottom: space.s } });
