/*
 * Draws the body of a post about something other than a run: an icon in a ring above a centred
 * title and line. achievementTexts supplies the wording, while the icon is picked here: the arrow
 * for a promotion, the shield for any other meta type and for missing meta.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { IconRing } from '@/shell/widgets/signs/IconRing';

import type { ActivityPostCard } from '../records';
import { achievementTexts } from './texts';

/** A level that was reached, or a league. */
export function Achievement({ post }: { post: ActivityPostCard }) {
  const { title, line } = achievementTexts(post);
  return (
    <View style={styles.block}>
      <IconRing icon={post.meta?.type === 'promotion' ? 'arrow-up-bold-circle-outline' : 'shield-star-outline'} />
      <AppText type="head" align="center" style={styles.title}>
        {title}
      </AppText>
      <AppText type="small" color="soft" align="center">
        {line}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  block: { alignItems: 'center', paddingVertical: space.m },
  title: { marginTop: space.m },
});
