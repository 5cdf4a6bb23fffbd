import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { gradient } from '@/shell/widgets/look/gradient';
import { IconButton, type IconButtonProps } from '@/shell/widgets/IconButton';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { FilmPanel } from '../../widgets/FilmPanel';
import { Clip, type ClipProps } from './Clip';

export interface ClipStageProps {
  /** Null while the screen doesn't need the video. */
  clip: ClipProps | null;
  title: string;
  subtitle: string;
  /** The button at the top left. */
  leave: Pick<IconButtonProps, 'icon' | 'label' | 'onPress'>;
  /** The panel at the bottom. */
  children: ReactNode;
}

/** The recording over the whole screen, with what is done to it in a panel. */
export function ClipStage({ clip, title, subtitle, leave, children }: ClipStageProps) {
  const insets = useInsets();
  return (
    <View style={styles.screen}>
      {clip && <Clip {...clip} />}
      <View style={[styles.top, { paddingTop: insets.top + space.m }]}>
        <IconButton {...leave} color="text" round size={size.touch} ground="smoke" />
        <View style={styles.titles}>
          <AppText type="head" role="heading">
            {title}
          </AppText>
          <AppText type="small">{subtitle}</AppText>
        </View>
      </View>
      <FilmPanel>{children}</FilmPanel>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, justifyContent: 'space-between', backgroundColor: color.ground },
  top: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.m,
    paddingBottom: space.xl,
    // Dark enough for white text on any picture.
    ...gradient(`to bottom, ${color.scrim}, ${color.transparent}`),
  },
  titles: { flex: 1 },
});
