/*
 * Edits the caption of one post in a dialog, with the text kept as a draft under the post's id.
 * Typing goes through `cutCaption` into the draft, and saving sends the trimmed text to the feed
 * store. While a save runs, both buttons are disabled, so it can't be sent twice from here.
 */
import { StyleSheet, View } from 'react-native';

import { DraftNote, FormInput, useForm } from '@/shell/form';
import { cutCaption } from '@/shell/posting/caption';
import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { Button } from '@/shell/widgets/Button';
import { DialogCard } from '@/shell/widgets/layers/DialogCard';

import type { ActivityPostCard } from '../records';
import { useActivityFeedStore } from '../store';

/** Mount it only while it is open. */
export function CaptionEditor({ post, onClose }: { post: ActivityPostCard; onClose(): void }) {
  const editCaption = useActivityFeedStore((store) => store.editCaption);
  // The third argument ties the draft to this post, so one begun for another post doesn't turn up
  // here.
  const kept = useForm('caption', { text: post.caption ?? '' }, post.id);
  const { text } = kept.form;
  const { isBusy: isSaving, run } = useWork({ alert: 'Error' });
  const save = async () => {
    const isSaved = await run(
      () => editCaption(post.id, text.trim()),
      () => 'Could not save the caption — try again.',
    );
    // After a failure the dialog stays open with the text as typed, ready for another try.
    if (isSaved) close();
  };
  // Saving and Cancel both end the draft here. Closing the dialog card itself calls `onClose`
  // directly and doesn't finish the draft.
  const close = () => {
    kept.finish();
    onClose();
  };
  return (
    <DialogCard title="Edit caption" isBusy={isSaving} isChanged={text !== post.caption} onClose={onClose}>
      <FormInput
        label="Say something about it…"
        value={text}
        onChangeText={(typed) => kept.change({ text: cutCaption(typed) })}
        autoFocus
        multiline
      />
      <View style={styles.actions}>
        <View style={styles.note}>
          <DraftNote align="left" of={kept} />
        </View>
        <Button kind="quiet" label="Cancel" disabled={isSaving} onPress={close} />
        <Button label={isSaving ? 'Saving…' : 'Save'} disabled={isSaving} onPress={() => void save()} />
      </View>
    </DialogCard>
  );
}

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', justifyContent: 'flex-end', gap: space.s },
  note: { marginRight: 'auto' },
});
