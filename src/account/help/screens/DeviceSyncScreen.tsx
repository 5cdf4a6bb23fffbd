/*
 * Shows the device guide as a page to read, with a table of watches first and then a section for
 * each guide. The rows and guides come from deviceGuides.ts, so a new watch or guide needs no
 * change here. The screen keeps no state: Device and Guide turn one entry each into its layout,
 * and HelpPage and HelpSection give the frame around them.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import { DEVICE_MATRIX, type DeviceMatrixRow, SYNC_GUIDES, SYNC_STATUS_META, type SyncGuide } from '../deviceGuides';
import { HelpPage, HelpSection } from '../widgets/HelpPage';

/**
 * The dividing line belongs to the wrapper of a row and is left out at index 0, so the card
 * doesn't begin with a line. For that row the style is false, which React Native ignores.
 */
export const DeviceSyncScreen = () => (
  <HelpPage title="Device & sync guide">
    <AppText color="soft">
      Kavel doesn't read your watch itself, but your phone's health store: Health Connect on Android, Apple Health on
      iPhone. So nearly every watch whose own app writes there will sync. Find your case below.
    </AppText>
    <HelpSection icon="watch-variant" title="Will my watch sync?">
      {DEVICE_MATRIX.map((device, index) => (
        <View key={device.brand} style={index > 0 && styles.parted}>
          <Device {...device} />
        </View>
      ))}
    </HelpSection>
    {SYNC_GUIDES.map((guide) => (
      <HelpSection key={guide.id} icon={guide.icon} title={guide.title}>
        <Guide {...guide} />
      </HelpSection>
    ))}
  </HelpPage>
);

/**
 * The brand fills the free width of its line, which moves the badge to the right edge and lets a
 * long name wrap beside it.
 */
function Device({ brand, status, how }: DeviceMatrixRow) {
  // Renamed to ink, since color is already the palette from the theme. The text and the border of
  // the badge share it.
  const { color: ink, label } = SYNC_STATUS_META[status];
  return (
    <View style={styles.device}>
      <View style={styles.brand}>
        <AppText type="bodyStrong" style={styles.text}>
          {brand}
        </AppText>
        <AppText type="caption" color={ink} style={[styles.badge, { borderColor: ink }]}>
          {label}
        </AppText>
      </View>
      <AppText type="small" color="soft">
        {how}
      </AppText>
    </View>
  );
}

/**
 * A guide without steps gets an empty list, so only its summary and note are drawn. Steps count
 * from 1 while the index starts at 0: the third step has index 2 and shows 3.
 */
const Guide = ({ summary, steps = [], note }: SyncGuide) => (
  <View style={styles.guide}>
    <AppText color="soft">{summary}</AppText>
    {steps.map((step, index) => (
      <View key={step} style={styles.step}>
        <View style={styles.number}>
          <AppText type="actionSmall" color="onAccent">
            {index + 1}
          </AppText>
        </View>
        <AppText style={styles.text}>{step}</AppText>
      </View>
    ))}
    {note && (
      <AppText type="small" color="muted" style={styles.note}>
        {note}
      </AppText>
    )}
  </View>
);

/**
 * The number has a fixed box of 22 by 22, so the step texts begin at the same place whatever the
 * digit. The style text serves both the brand and the steps: in each it takes the width that its
 * neighbor leaves.
 */
const styles = StyleSheet.create({
  parted: { borderTopWidth: 1, borderTopColor: color.divider },
  device: { gap: space.xs, paddingVertical: space.m },
  brand: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  text: { flex: 1 },
  badge: { paddingVertical: 2, paddingHorizontal: space.s, borderWidth: 1, borderRadius: radius.pill },
  guide: { gap: space.l, paddingVertical: space.l },
  step: { flexDirection: 'row', gap: space.m },
  number: {
    width: 22,
    height: 22,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    backgroundColor: color.accent,
  },
  note: { fontStyle: 'italic' },
});
