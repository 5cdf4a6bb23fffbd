/*
 * Draws the bar under a conversation in which a message is written, a photo attached or a voice
 * message recorded. Text, reply and attachment live in the draft store under the conversation's
 * id, so they are read from there and changed through one helper, while sending and recording are
 * left to two hooks. What the draft holds decides which controls appear: a blank one offers the
 * photo and PDF buttons, and the last place in the row goes to a spinner, Send or the microphone.
 * Problems are reported upwards through onProblem and come back as the problem prop.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View, type TextInput } from 'react-native';

import { reasonOf } from '@/core/api/apiError';
import { grouped } from '@/core/format';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { forgetPicked } from '@/native/mediaPicker/forgetPicked';
import { useLostPick } from '@/shell/lostPick';
import { useKeyboardShown } from '@/shell/tabs/useKeyboardShown';
import { size, space } from '@/shell/theme';
import { useIsSettling } from '@/shell/useIsSettling';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { ComposerField } from '@/shell/widgets/fields/ComposerField';
import { IconButton } from '@/shell/widgets/IconButton';
import { SendButton } from '@/shell/widgets/buttons/SendButton';
import { Spinner } from '@/shell/widgets/Spinner';
import { StillView } from '@/shell/widgets/press/StillView';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { LONGEST_TEXT, type MessageUserRef } from '../../messages/records';
import { dropFilesOf, keepAttachment } from '../../outbox/files';
import type { MessageAttachmentDraft } from '../../outbox/records';
import { RecordingRow } from '../../voice/RecordingRow';
import { emptyDraft, useDraftStore, type Draft } from '../drafts';
import { choosePhoto, toAttachment } from '../photo';
import type { TypingSignals } from '../typingSignals';
import { useSending } from '../useSending';
import { useVoicePress } from '../useVoicePress';
import { AttachmentPreview, ReplyPreview } from './DraftPreview';
import { MicrophoneButton } from './MicrophoneButton';

export interface ComposerProps {
  conversationId: string;
  /** Who sends; null as long as that isn't known. */
  viewer: MessageUserRef | null;
  typing: TypingSignals;
  /** What went wrong last in this conversation. */
  problem: string;
  /**
   * An empty text takes the shown problem away.
   */
  onProblem(text: string): void;
  onSent(): void;
}

const NO_PDF = 'Choosing a PDF needs a native build that includes a document picker. Photos can be sent already.';

export function Composer({ conversationId, viewer, typing, problem, onProblem, onSent }: ComposerProps) {
  // The selector gives undefined for a conversation without a draft; emptyDraft stands in after
  // it, so nothing is written to the store just by opening.
  const draft = useDraftStore(({ drafts }) => drafts[conversationId]) ?? emptyDraft;
  const { attachment, replyTo, text } = draft;
  const change = (part: Partial<Draft>) => useDraftStore.getState().changeDraft(conversationId, part);
  // Send and Enter share sendDraft, and isWaiting puts a spinner in the button's place.
  const { isWaiting, sendDraft, sendRecording } = useSending({ conversationId, viewer, typing, onProblem, onSent });
  const voice = useVoicePress({ onRecorded: sendRecording, onProblem });
  const field = useFieldForReplies(replyTo);

  // A draft holds one attachment, so the previous one is released before the next takes its place;
  // null just removes it. Dropping the kept files isn't awaited, so the preview changes at once.
  const attach = (next: Draft['attachment']) => {
    if (attachment?.kept) void dropFilesOf(attachment.kept.clientMessageId, attachment.kept.copy);
    forgetPicked(attachment);
    change({ attachment: next });
  };
  // Shared by the picker and a lost pick, so either of them turns the photo button into a spinner.
  const choosing = useWork();
  // Clears the last problem, then waits for the choice; null means nothing was picked and leaves
  // the draft alone. With a known viewer the photo goes through keepAttachment before it is
  // attached, without one it is attached as picked. If choosing or keeping fails, the reason goes
  // to onProblem and the earlier attachment stays.
  const attachPhoto = async (choose: () => Promise<MessageAttachmentDraft | null>) => {
    onProblem('');
    try {
      const photo = await choose();
      if (photo) attach(viewer ? await keepAttachment(viewer.id, photo) : photo);
    } catch (error) {
      onProblem(reasonOf(error, 'Could not prepare this photo securely.'));
    }
  };

  const pickImage = () => choosing.run(() => attachPhoto(() => choosePhoto(conversationId)));
  // Takes the first photo of the lost pick and sends it down the same path as a fresh choice.
  useLostPick(conversationId, ([photo]) => void choosing.run(() => attachPhoto(() => toAttachment(photo!))));

  // Spaces don't count: "  " keeps the microphone in place, while the same text with a photo
  // attached can be sent.
  const isBlank = text.trim() === '';
  const canSend = !isBlank || attachment !== null;
  // Begins with the first thing worth sending or with a recording, not when the conversation is
  // opened.
  useReadyToEncrypt(conversationId, viewer?.id, canSend || voice.isRecording);
  // A second tap on the send button would otherwise begin a recording.
  const isSettling = useIsSettling(canSend) && !canSend;
  const insets = useInsets();
  const isKeyboardShown = useKeyboardShown();
  // With an inset of 34 the row keeps 34 below it, and 10 once the keyboard is shown; without an
  // inset it is 10 in both cases.
  const below = Math.max(isKeyboardShown ? 0 : insets.bottom, 10);

  return (
    <View style={[styles.composer, { paddingBottom: below }]}>
      {replyTo && <ReplyPreview message={replyTo} onRemove={() => change({ replyTo: null })} />}
      {attachment && <AttachmentPreview attachment={attachment} onRemove={() => attach(null)} />}
      {problem !== '' && (
        <AppText type="small" color="warn" role="alert" accessibilityLiveRegion="assertive">
          {problem}
        </AppText>
      )}
      {text.length >= LONGEST_TEXT && (
        <AppText type="small" color="warn" role="status" accessibilityLiveRegion="polite">
          {`A message holds ${grouped(LONGEST_TEXT)} characters. Send the rest as another one.`}
        </AppText>
      )}
      <View style={styles.row}>
        {isBlank && !voice.isRecording && (
          <View style={styles.attach}>
            {choosing.isBusy ? (
              <View role="progressbar" aria-label="Preparing the photo" style={styles.busy}>
                <Spinner />
              </View>
            ) : (
              <IconButton icon="image-outline" label="Choose a photo" onPress={() => void pickImage()} />
            )}
            <IconButton icon="file-pdf-box" label="Choose a PDF" onPress={() => onProblem(NO_PDF)} />
          </View>
        )}
        {voice.isRecording ? (
          <RecordingRow durationMs={voice.durationMs} waveform={voice.waveform} isCancelArmed={voice.isCancelArmed} />
        ) : (
          <ComposerField
            ref={field}
            label="Message"
            placeholder="Message..."
            value={text}
            maxLength={LONGEST_TEXT}
            onChangeText={(changed) => {
              // Stored as typed, since trimming here would swallow the space between two words
              // while they are being written.
              change({ text: changed });
              typing.change(changed);
            }}
            onBlur={typing.stop}
            onEnter={sendDraft}
          />
        )}
        {isWaiting ? (
          <View role="progressbar" aria-label="Getting ready to send" style={styles.busy}>
            <Spinner />
          </View>
        ) : canSend ? (
          <SendButton onPress={sendDraft} />
        ) : (
          <StillView isStill={isSettling}>
            <MicrophoneButton voice={voice} />
          </StillView>
        )}
      </View>
    </View>
  );
}

/** On a slow line a message leaves sooner when its readers are known by then. */
function useReadyToEncrypt(conversationId: string, viewerId: number | undefined, isWriting: boolean) {
  // Runs again when the flag, the viewer or the conversation changes, so further letters in a
  // draft that can already be sent ask for nothing new.
  useEffect(() => {
    // Without an answer the message itself asks.
    if (isWriting && viewerId) messageE2eeCoordinator.getReadyToEncrypt(viewerId, conversationId).catch(() => {});
  }, [conversationId, viewerId, isWriting]);
}

/** Whoever chose to answer a message wants to write. */
function useFieldForReplies(replyTo: Draft['replyTo']) {
  const field = useRef<TextInput>(null);
  // One that waited in the draft brings up no keyboard.
  const [found] = useState(replyTo);
  // The state keeps the reply present at mount, as useState ignores its argument later. A draft
  // opened with reply A leaves the field alone, choosing B focuses it, and cancelling, which gives
  // null, does nothing.
  useEffect(() => {
    if (replyTo && replyTo !== found) field.current?.focus();
  }, [found, replyTo]);
  return field;
}

const styles = StyleSheet.create({
  composer: { gap: space.s, paddingTop: space.xs, paddingLeft: space.l, paddingRight: space.m },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: space.s },
  // An icon has air of its own at its sides.
  attach: { flexDirection: 'row', marginLeft: -10, marginRight: -space.xs },
  busy: { width: size.touch, height: size.touch, alignItems: 'center', justifyContent: 'center' },
});
