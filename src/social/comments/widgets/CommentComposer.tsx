/*
 * Takes what somebody writes about one target and hands it to the comment store. The text and the
 * comment being answered live in that store under the thread's key, so the sheet around it can set
 * or clear a reply too. Sending empties this input, queues a comment or a reply, and passes the id
 * that comes back to onSent; if queuing throws, the input returns below an error. Without a
 * session, a button to the sign-in takes the field's place.
 */
import { useEffect, useState, type RefObject } from 'react';
import { StyleSheet, View, type TextInput } from 'react-native';

import { useAuthStore } from '@/core/session/store';
import { ErrorBox } from '@/shell/form';
import { useKeyboardShown } from '@/shell/tabs/useKeyboardShown';
import { color, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { ComposerField, composerFieldStyle } from '@/shell/widgets/fields/ComposerField';
import { keepsFocus } from '@/shell/widgets/press/keepsFocus';
import { SendButton } from '@/shell/widgets/buttons/SendButton';
import { Touchable } from '@/shell/widgets/Touchable';
import { useInsets } from '@/shell/widgets/look/useInsets';

import type { CommentTarget } from '../records';
import { LONGEST_COMMENT, noInput, useCommentStore } from '../store';
import { threadKey } from '../threads';

export interface CommentComposerProps extends CommentTarget {
  /**
   * Lets the owner focus the field, as the sheet does when a reply is begun. It holds null while
   * the sign-in button stands in its place.
   */
  ref?: RefObject<TextInput | null>;
  /** Gets the id under which the new comment or reply shows. */
  onSent(id: string): void;
  onSignIn(): void;
}

/** Stands below the comments, above the phone's keyboard. */
export function CommentComposer({ ref, targetType, targetId, onSent, onSignIn }: CommentComposerProps) {
  const insets = useInsets();
  const isKeyboardShown = useKeyboardShown();
  const isSignedIn = useAuthStore(({ isLoggedIn }) => isLoggedIn);
  const key = threadKey(targetType, targetId);
  const { text, replyTo } = useCommentStore(({ inputs }) => inputs[key]) ?? noInput;
  const { createComment, createReply, loadInputs, setInput } = useCommentStore.getState();
  // The void keeps the promise from becoming the effect's return value, which React would take for
  // a clean-up function.
  useEffect(() => void loadInputs(), [loadInputs]);
  const [problem, setProblem] = useState('');

  // Here text and replyTo keep the values of the render that made this function, so they can still
  // be used after the store's input is emptied.
  const send = async () => {
    // Outer spaces and line breaks don't count: "  Hi " goes out as "Hi", and "   " ends at the
    // next line.
    const body = text.trim();
    if (body === '') return;
    // It stands in the list at once, so the field is free for the next one.
    setInput(key, noInput);
    setProblem('');
    try {
      // Awaited inside the try, so that a rejected promise reaches the catch as well.
      onSent(await (replyTo ? createReply(replyTo, body) : createComment(targetType, targetId, body)));
    } catch (error) {
      console.warn('[comments] a comment could not be queued', error);
      setProblem('Could not post comment.');
      // Puts back the text as it was typed, not the trimmed body, together with the comment it
      // answers.
      setInput(key, { text, replyTo });
    }
  };

  return (
    <View style={[styles.composer, { paddingBottom: (isKeyboardShown ? 0 : insets.bottom) + space.m }]}>
      <ErrorBox message={problem} />
      {replyTo && (
        <View {...keepsFocus} style={styles.replying}>
          <AppText type="small" color="soft" numberOfLines={1} style={styles.fill}>
            Replying to @{replyTo.author.username}
          </AppText>
          <Touchable role="button" reach={13} onPress={() => setInput(key, { replyTo: null })}>
            <AppText type="actionSmall" color="accent">
              Cancel
            </AppText>
          </Touchable>
        </View>
      )}
      {isSignedIn ? (
        <View style={styles.line}>
          <ComposerField
            ref={ref}
            label="Write a comment"
            placeholder="Write a comment..."
            value={text}
            onChangeText={(changed) => setInput(key, { text: changed })}
            maxLength={LONGEST_COMMENT}
          />
          <SendButton disabled={text.trim() === ''} onPress={() => void send()} />
        </View>
      ) : (
        <Touchable role="button" onPress={onSignIn} style={composerFieldStyle}>
          <AppText color="muted">Sign in to comment</AppText>
        </Touchable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  composer: {
    gap: space.s,
    paddingTop: space.m,
    paddingHorizontal: space.l,
    borderTopWidth: 1,
    borderColor: color.divider,
  },
  replying: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 28, paddingHorizontal: space.xs },
  fill: { flex: 1 },
  line: { flexDirection: 'row', alignItems: 'flex-end', gap: space.s },
});
