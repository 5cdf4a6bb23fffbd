import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Picture } from '@/shell/widgets/pictures/Picture';
import { color, mapColor, radius, stickerColor } from '@/shell/theme';
import { Icon } from '@/shell/widgets/Icon';
import { useCachedMediaUri } from '@/shell/widgets/pictures/useCachedMediaUri';

import type { SharedRun } from '../records';
import { StickerGraphic } from './StickerGraphic';

interface RoutePictureProps {
  run: SharedRun;
  accent: string;
  /** Once nothing will change any more, and the card can be taken as it is. */
  onDrawn(): void;
}

const SIZE = { width: 280, height: 258 };
/** With bad reception the way alone does. */
const LONGEST_WAIT_MS = 6000;

/** Where the run went; an empty place where nobody knows. */
export function RoutePicture({ run, accent, onDrawn }: RoutePictureProps) {
  const address = run.mapPreview?.status === 'ready' ? run.mapPreview.url : null;
  const uri = useCachedMediaUri(address, { download: true });
  const [state, setState] = useState<'waiting' | 'shown' | 'missing'>(address ? 'waiting' : 'missing');
  const settle = (next: 'shown' | 'missing') => setState((before) => (before === 'waiting' ? next : before));

  const tell = useEffectEvent(onDrawn);
  useEffect(() => {
    if (state !== 'waiting') return tell();
    const timer = setTimeout(() => settle('missing'), LONGEST_WAIT_MS);
    return () => clearTimeout(timer);
  }, [state]);

  if (uri && state !== 'missing') {
    const picture = { source: { uri }, onError: () => settle('missing') };
    return (
      <View style={[styles.box, styles.map]}>
        {/* The whole map shows, with the way's ends and whose map it is; itself, out of focus, fills what is left. */}
        <View style={styles.behind}>
          <Picture {...picture} fit="cover" blurRadius={14} onLoad={() => {}} />
        </View>
        <Picture {...picture} fit="contain" onLoad={() => settle('shown')} />
      </View>
    );
  }
  if (address && run.route?.length > 1) {
    return (
      <View style={[styles.box, styles.map]}>
        <StickerGraphic kind="route" run={run} {...SIZE} accent={accent} halo={stickerColor.darkHalo} />
      </View>
    );
  }
  return (
    <View style={[styles.box, styles.empty, { borderColor: `${accent}40` }]}>
      <Icon name={run.environment === 'treadmill' ? 'run' : 'map-marker-off-outline'} size={48} color="faint" />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { ...SIZE, borderRadius: radius.card, overflow: 'hidden' },
  map: { backgroundColor: mapColor.ground },
  behind: { position: 'absolute', inset: -28, opacity: 0.7 },
  empty: { alignItems: 'center', justifyContent: 'center', borderWidth: 1, backgroundColor: color.card },
});
