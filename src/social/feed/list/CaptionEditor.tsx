import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { FormInput } from '@/shell/form';
import { LONGEST_CAPTION } from '@/shell/posting/attachments';
import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { Button } from '@/shell/widgets/Button';
import { DialogCard } from '@/shell/widgets/layers/DialogCard';

import type { ActivityPostCard } from '../records';
import { useActivityFeedStore } from '../store';

/** Mount it only while it is open. */
export function CaptionEditor({ post, onClose }: { post: ActivityPostCard; onClose(): void }) {
  const editCaption = useActivityFeedStore((store) => store.editCaption);
  const [text, setText] = useState(post.caption ?? '');
  const { isBusy: isSaving, run } = useWork({ alert: 'Error' });
  const save = async () => {
    const isSaved = await run(
      () => editCaption(post.id, text.trim()),
      () => 'Could not save the caption — try again.',
    );
    if (isSaved) onClose();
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
