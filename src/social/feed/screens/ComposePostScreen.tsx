/*
 * Lets the person write a post, attach photos and send it through the feed store. Text and files
 * live in a draft, which is cleared after the post is accepted or deliberately discarded. Leaving
 * with something begun asks first. After posting, the app opens the activity feed, with a hint if
 * the person's settings hide text posts there.
 */
import { StyleSheet, View } from 'react-native';

import { useSettingsStore } from '@/core/settings/store';
import { AttachmentPicker } from '@/shell/posting/AttachmentPicker';
import { cutCaption, LONGEST_CAPTION } from '@/shell/posting/caption';
import { appAlert } from '@/shell/dialog/appAlert';
import { FormInput, FormScroller } from '@/shell/form';
import { goBack, openSection } from '@/shell/navigation';
import { usePostDraft } from '@/shell/posting/usePostDraft';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, size, space } from '@/shell/theme';
import { useLeaveGuard } from '@/shell/useLeaveGuard';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { IconButton } from '@/shell/widgets/IconButton';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { useActivityFeedStore } from '../store';

const leave = () => goBack('/workouts/live_feed');

/** Writes a post with up to four photos, also without reception. */
export function ComposePostScreen() {
  const insets = useInsets();
  const bottom = useBottomSpace();
  const createTextPost = useActivityFeedStore((store) => store.createTextPost);
  const { caption, attached, change, forget } = usePostDraft('post');
  const { isBusy: isPosting, run } = useWork({ alert: 'Error' });
  // Spaces alone don't count as text, and the post is sent trimmed in the same way.
  const hasText = caption.trim() !== '';
  const hasFiles = attached.attachments.length > 0;
  // Photos alone aren't enough, and posting waits until picking has ended so that the files sent
  // are the final ones.
  const canPost = hasText && !isPosting && !attached.isPicking;

  // Wider than canPost: photos without words can't be posted, yet they would be lost on leaving,
  // so they are guarded too.
  const hasBegun = hasText || hasFiles;
  const discard = () => {
    leave();
    forget();
  };
  // During posting the callback neither asks nor calls leaveAll, so the draft can't be discarded
  // under a running request. `post` navigates through the returned `go` instead of `leave`.
  const go = useLeaveGuard(hasBegun, (leaveAll) => {
    if (isPosting) return;
    appAlert('Discard this post?', 'What you wrote and picked is gone then.', [
      { text: 'Keep writing', style: 'cancel' },
      { text: 'Discard', style: 'destructive', onPress: () => leaveAll(discard) },
    ]);
  });
  // The order matters: if createTextPost throws, neither forget nor go is reached, so the text and
  // photos stay for another try.
  const post = () =>
    run(
      async () => {
        await createTextPost(caption.trim(), attached.attachments);
        forget();
        // When text posts aren't hidden this is false, and spreading false adds no key to the
        // params.
        const hides = useSettingsStore.getState().feedHiddenKinds.includes('text') && { hides: 'text' };
        // The time makes these params differ from those of an earlier post, even when the segment
        // is the same.
        const params = { segment: 'activity', t: String(Date.now()), ...hides };
        go(() => openSection('/(tabs)/workouts/live_feed', params));
      },
      () => 'Could not publish your post — try again.',
    );

  // The hint's text goes empty while its element stays, because screen readers announce changes
  // inside a live region that is already there. The counter takes the untrimmed caption: "  hi "
  // counts as 5, though two characters are sent.
  return (
    <View style={styles.screen}>
      <View style={[styles.header, { paddingTop: insets.top + space.s }]}>
        <IconButton icon="close" label="Close" color="text" disabled={isPosting} onPress={leave} />
        <AppText type="title" role="heading" style={styles.title}>
          New post
        </AppText>
        <Button size="small" label={isPosting ? 'Posting…' : 'Post'} disabled={!canPost} onPress={() => void post()} />
      </View>
      <FormScroller contentContainerStyle={[styles.content, { paddingBottom: bottom }]}>
        <FormInput
          label="What's on your mind?"
          value={caption}
          onChangeText={(text) => change({ caption: cutCaption(text) })}
          editable={!isPosting}
          autoFocus
          multiline
        />
        <View style={styles.below}>
          <AppText type="small" color="warn" role="status" accessibilityLiveRegion="polite" style={styles.need}>
            {hasFiles && !hasText ? 'Write a few words, then you can post.' : ''}
          </AppText>
          <AppText type="caption" color={caption.length >= LONGEST_CAPTION ? 'bad' : 'muted'}>
            {`${caption.length}/${LONGEST_CAPTION}`}
          </AppText>
        </View>
        <AttachmentPicker attachments={attached} disabled={isPosting} />
        <AppText type="small" color="muted">
          Posts go to the Feed for you and your followers.
        </AppText>
      </FormScroller>
    </View>
  );
}

/**
 * `title` takes the free width and pushes the Post button to the right edge; `need` does the same
 * for the counter, even when the hint is empty.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    minHeight: size.touch,
    paddingLeft: space.s,
    paddingRight: space.l,
  },
  title: { flex: 1 },
  content: { gap: space.m, padding: space.l },
  below: { flexDirection: 'row', gap: space.m },
  need: { flex: 1 },
});
