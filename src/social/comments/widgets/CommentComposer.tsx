import { useState, type Ref } from 'react';
import { StyleSheet, TextInput, View, type TextStyle } from 'react-native';

import { useAuthStore } from '@/core/session/store';
import { ErrorBox } from '@/shell/form';
import { useTypeStyles } from '@/shell/fonts/typeface';
import { color, size, space, type } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { IconButton } from '@/shell/widgets/IconButton';
import { keepsFocus } from '@/shell/widgets/keepsFocus';
import { Touchable } from '@/shell/widgets/Touchable';
import { useInsets } from '@/shell/widgets/useInsets';

import type { CommentTarget } from '../records';
import { noInput, useCommentStore } from '../store';
import { threadKey } from '../threads';

const LONGEST = 2000;
const MOST_LINES = 5;

export interface CommentComposerProps extends CommentTarget {
  ref?: Ref<TextInput>;
  /** Gets the id under which the new comment or reply shows. */
  onSent(id: string): void;
  onSignIn(): void;
}

/** Stands below the comments, above the phone's keyboard. */
export function CommentComposer({ ref, targetType, targetId, onSent, onSignIn }: CommentComposerProps) {
  const insets = useInsets();
  const typeStyles = useTypeStyles();
  const isSignedIn = useAuthStore(({ isLoggedIn }) => isLoggedIn);
  const key = threadKey(targetType, targetId);
  const { text, replyTo } = useCommentStore(({ inputs }) => inputs[key]) ?? noInput;
  const { createComment, createReply, setInput } = useCommentStore.getState();
  const [problem, setProblem] = useState('');

  const send = async () => {
    const body = text.trim();
    if (body === '') return;
    // It stands in the list at once, so the field is free for the next one.
    setInput(key, noInput);
    setProblem('');
    try {
      onSent(await (replyTo ? createReply(replyTo, body) : createComment(targetType, targetId, body)));
    } catch (error) {
      console.warn('[comments] a comment could not be queued', error);
      setProblem('Could not post comment.');
      setInput(key, { text, replyTo });
    }
  };

  return (
    <View style={[styles.composer, { paddingBottom: insets.bottom + space.m }]}>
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
          <TextInput
            ref={ref}
            multiline
            value={text}
            onChangeText={(changed) => setInput(key, { text: changed })}
            maxLength={LONGEST}
            aria-label="Write a comment"
            placeholder="Write a comment..."
            placeholderTextColor={color.muted}
            cursorColor={color.accent}
            selectionColor={color.accent}
            style={[typeStyles.body, styles.field, styles.input]}
          />
          <View {...keepsFocus}>
            <IconButton
              icon="arrow-up"
              label="Send"
              round
              size={size.touch}
              ground="accent"
              color="onAccent"
              disabled={text.trim() === ''}
              onPress={() => void send()}
            />
          </View>
        </View>
      ) : (
        <Touchable role="button" onPress={onSignIn} style={styles.field}>
          <AppText color="muted">Sign in to comment</AppText>
        </Touchable>
      )}
    </View>
  );
}

/** Above and below the text. */
const AIR = (size.touch - type.body.lineHeight) / 2 - 1;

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
  field: {
    minHeight: size.touch,
    paddingHorizontal: space.l,
    paddingVertical: AIR,
    borderWidth: 1,
    borderColor: color.outline,
    borderRadius: size.touch / 2,
    backgroundColor: color.card,
  },
  input: {
    flex: 1,
    maxHeight: MOST_LINES * type.body.lineHeight + 2 * AIR + 2,
    color: color.text,
    textAlignVertical: 'center',
    outlineWidth: 0,
    // In a browser the field would keep its height; a phone's grows by itself.
    fieldSizing: 'content',
  } as TextStyle,
});
