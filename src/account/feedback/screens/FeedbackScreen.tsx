/*
 * Takes a message and at most one screenshot and sends them as feedback. The text lives in a kept
 * draft, while the screenshot and the sending state come from the feedback store. Attaching,
 * copying and submitting go through attempt, which turns their outcome into a short notice. While
 * something is being sent, the field and the buttons for the picture are locked, so what is shown
 * stays what was sent.
 */
import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';

import { logFailure } from '@/core/logFailure';
import { copyText } from '@/native/clipboard';
import { pickPhoto } from '@/native/mediaPicker';
import { TwinHeader } from '@/shell/drawer/TwinHeader';
import { DraftNote, FormScroller, useForm } from '@/shell/form';
import { pickFor, useLostPick } from '@/shell/lostPick';
import { goBack, goUp } from '@/shell/navigation';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Field } from '@/shell/widgets/Field';
import { Toast } from '@/shell/widgets/layers/Toast';

import { canSend, useFeedbackStore } from '../store';

/**
 * Caps the field and serves as the total in the counter below it.
 */
const FEEDBACK_MAX_LENGTH = 1000;
const NOTICE_MS = 2500;
/**
 * Has to be the same for pickFor and useLostPick, which use it to match a lost pick to this
 * screen.
 */
const PLACE = 'feedback';

export function FeedbackScreen() {
  const kept = useForm('feedback', { message: '' });
  const { message } = kept.form;
  const store = useFeedbackStore();
  const { screenshot, isSending, attach, sendFeedback } = store;
  // Attaches the first of the pictures that come back, just as a normal pick would.
  useLostPick(PLACE, ([picked]) => attach(picked!));
  const bottomSpace = useBottomSpace(space.l);
  // An object, so that even the same text twice in a row is a new state and renders again.
  const [notice, setNotice] = useState<{ text: string } | null>(null);

  /** Says how it went. Each notice replaces the one before. */
  const attempt = async (action: () => Promise<unknown>, failure: string, success?: string) => {
    // Errors end here: the buttons call attempt with void, so nobody else would catch them.
    try {
      await action();
      // Without a success text nothing is said: an attached picture shows for itself.
      if (success) setNotice({ text: success });
    } catch (error) {
      logFailure(failure, error);
      setNotice({ text: failure });
    }
  };
  const pick = async () => {
    const picked = await pickFor(PLACE, () => pickPhoto({ quality: 0.9 }));
    // When no picture comes back, the screenshot attached before stays.
    if (picked) attach(picked);
  };
  const send = async () => {
    // The draft goes only after true. Where nothing was sent the answer is false, and a lost
    // connection throws; both leave the text for another try.
    if (await sendFeedback(message)) kept.letGo();
  };
  const leaveDrawer = () => goBack('/workouts');

  // Copy needs text that is not blank. Submit leaves the question to canSend, which gets the store
  // as well, since a screenshot can go out without a message.
  return (
    <View style={styles.screen}>
      <TwinHeader
        title="Feedback"
        onBack={() => goUp('/(tabs)/profile/help')}
        onLeaveDrawer={leaveDrawer}
        note={!isSending && <DraftNote of={kept} />}
      />
      <FormScroller contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>
        <AppText color="soft">Got something annoying, broken, or missing? Drop it here.</AppText>
        <View style={styles.message}>
          <Field
            label="Your feedback"
            placeholder="Tell us what should change..."
            multiline
            maxLength={FEEDBACK_MAX_LENGTH}
            editable={!isSending}
            value={message}
            onChangeText={(text) => kept.change({ message: text })}
          />
          <AppText type="caption" color="muted" align="right">
            {`${message.length}/${FEEDBACK_MAX_LENGTH}`}
          </AppText>
        </View>
        <View style={styles.heading}>
          <AppText type="over" color="muted" role="heading" aria-level={2} style={styles.title}>
            Screenshot
          </AppText>
          <Button
            label={screenshot ? 'Replace image' : 'Attach image'}
            kind="line"
            size="small"
            icon="image-plus"
            disabled={isSending}
            onPress={() => void attempt(pick, 'Failed to attach image.')}
          />
        </View>
        {screenshot && (
          <View>
            <Image
              source={{ uri: screenshot.uri }}
              resizeMode="contain"
              accessibilityLabel="Screenshot"
              style={styles.picture}
            />
            <Button label="Remove image" kind="text" stretch disabled={isSending} onPress={() => attach(null)} />
          </View>
        )}
        <View style={styles.actions}>
          <Button
            label="Copy"
            kind="line"
            size="large"
            disabled={isSending || message.trim() === ''}
            onPress={() => void attempt(() => copyText(message.trim()), 'Failed to copy feedback.', 'Feedback copied.')}
          />
          <View style={styles.submit}>
            <Button
              label="Submit"
              size="large"
              stretch
              busy={isSending}
              disabled={!canSend(message, store)}
              onPress={() => void attempt(send, 'Failed to submit feedback.', 'Feedback submitted.')}
            />
          </View>
        </View>
      </FormScroller>
      {notice && <Toast text={notice.text} durationMs={NOTICE_MS} onEnd={() => setNotice(null)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { gap: space.l, paddingTop: space.s, paddingHorizontal: space.l },
  message: { gap: space.xs },
  heading: { flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1 },
  picture: { width: '100%', height: 240, borderRadius: radius.inner, backgroundColor: color.card },
  actions: { flexDirection: 'row', gap: space.s },
  submit: { flex: 1 },
});
