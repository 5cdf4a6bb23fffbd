/*
 * Fills the slots of `ClipLayout` with grey shapes, an author and a title on one side and three
 * discs on the other, so that they stand where the real clip will have its own.
 */
import { StyleSheet, View } from 'react-native';

import { radius, size, space } from '@/shell/theme';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

import { ClipLayout } from './ClipLayout';

/**
 * Equal sides and the pill radius make a circle. The 34 used below is the avatar's size in
 * `ClipAuthor`; if they differ, the row jumps when the clip arrives.
 */
const disc = (diameter: number) => <SkeletonBlock width={diameter} height={diameter} radius={radius.pill} />;

/** Stands where the first clip is on its way. */
export const ClipSkeleton = () => (
  <ClipLayout
    about={
      <SkeletonPulse>
        <View style={styles.author}>
          {disc(34)}
          <SkeletonBlock width={96} height={16} />
        </View>
        <SkeletonBlock width="80%" height={20} />
      </SkeletonPulse>
    }
    rail={
      <SkeletonPulse index={1} style={styles.rail}>
        {disc(size.touch)}
        {disc(size.touch)}
        {disc(size.touch)}
      </SkeletonPulse>
    }
  >
    {null}
  </ClipLayout>
);

/**
 * The author and the title lie in one pulse, so the layout's own gap doesn't fall between them;
 * the margin puts the same `space.s` there.
 */
const styles = StyleSheet.create({
  author: { flexDirection: 'row', alignItems: 'center', gap: space.s, marginBottom: space.s },
  rail: { gap: space.xl },
});
