import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { logFailure } from '@/core/logFailure';
import { appAlert } from '@/shell/dialog/appAlert';
import { FormInput } from '@/shell/form';
import { space } from '@/shell/theme';
import { Button } from '@/shell/widgets/Button';
import { DialogCard } from '@/shell/widgets/DialogCard';

import { LONGEST_CAPTION, type ActivityPostCard } from '../records';
import { useActivityFeedStore } from '../store';

/** Mount it only while it is open. */
export function CaptionEditor({ post, onClose }: { post: ActivityPostCard; onClose(): void }) {
  const editCaption = useActivityFeedStore((store) => store.editCaption);
  const [text, setText] = useState(post.caption ?? '');
  const [isSaving, setIsSaving] = useState(false);
  const save = async () => {
    setIsSaving(true);
    try {
      await editCaption(post.id, text.trim());
      onClose();
    } catch (error) {
      logFailure('A caption could not be saved', error);
      appAlert('Error', 'Could not save the caption — try again.');
      setIsSaving(false);
    }
  };
  return (
    <DialogCard title="Edit caption" isBusy={isSaving} isChanged={text !== post.caption} onClose={onClose}>
      <FormInput
        label="Say something about it…"
        value={text}
        onChangeText={setText}
        maxLength={LONGEST_CAPTION}
        autoFocus
        multiline
      />
      <View style={styles.actions}>
        <Button kind="quiet" label="Cancel" disabled={isSaving} onPress={onClose} />
        <Button label={isSaving ? 'Saving…' : 'Save'} disabled={isSaving} onPress={() => void save()} />
      </View>
    </DialogCard>
  );
}

const styles = StyleSheet.create({ actions: { flexDirection: 'row', justifyContent: 'flex-end', gap: space.s } });
