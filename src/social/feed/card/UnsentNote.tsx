/*
 * Shows on a post's card either a quiet waiting line or an alert panel, depending on whether the
 * post carries a `failure`. The panel prints that text and offers two ways out: discarding the
 * post, or sending it again, as it is or without the file that was refused. Each choice ends in an
 * action of the activity feed store; the note keeps no state of its own and follows its `post`
 * prop.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius, size, space } from '@/shell/theme';
import { appAlert } from '@/shell/dialog/appAlert';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Icon } from '@/shell/widgets/Icon';

import type { ActivityPostCard } from '../records';
import { useActivityFeedStore } from '../store';

/** Stands in the place of kudos and comments until the server has the post. */
export function UnsentNote({ post: { id, failure, refusedFile } }: { post: ActivityPostCard }) {
  // `getState()` reads the actions without subscribing, so a change in the store alone does not
  // draw this note again.
  const { tryPostAgain, postWithout, discardPost } = useActivityFeedStore.getState();
  if (!failure) {
    return (
      <View style={styles.waiting}>
        <Icon name="clock-outline" size={size.iconSmall} color="soft" />
        <AppText type="small" color="soft">
          Waiting to be posted
        </AppText>
      </View>
    );
  }
  // The button only opens the dialog; `discardPost` runs from the destructive choice alone, so
  // cancelling leaves the post as it was.
  const discard = () =>
    appAlert('Discard this post?', 'It exists only on this phone.', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Discard', style: 'destructive', onPress: () => void discardPost(id) },
    ]);
  return (
    <View role="alert" accessibilityLiveRegion="assertive" style={styles.failed}>
      <AppText type="bodyStrong">This isn’t on the feed yet.</AppText>
      <AppText type="small" color="bad">
        {failure}
      </AppText>
      <View style={styles.actions}>
        <Button size="small" kind="text" label="Discard" onPress={discard} />
        {refusedFile ? (
          <Button size="small" kind="quiet" label="Post without it" onPress={() => void postWithout(id, refusedFile)} />
        ) : (
          <Button size="small" kind="quiet" label="Try again" onPress={() => void tryPostAgain(id)} />
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  waiting: { flexDirection: 'row', alignItems: 'center', gap: space.s, minHeight: size.touch },
  failed: { gap: space.xs, padding: space.m, borderRadius: radius.inner, backgroundColor: color.badGround },
  actions: { flexDirection: 'row', justifyContent: 'flex-end', gap: space.s, marginTop: space.xs },
});
