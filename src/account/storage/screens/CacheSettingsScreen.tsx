/*
 * Shows how much the app's caches hold and lets the person change their settings or clear them.
 * One status object feeds the figures and the caching settings, and is null until the first
 * reading succeeds. Loading on showing and on 'Refresh status' only reads, while changes and
 * clearings go through one path that does the work and then reads anew. The version figures come
 * from the build and need no loading.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { formatBytes } from '@/core/media/formatBytes';
import { DEFAULT_MEDIA_CACHE_MAX_BYTES, type MediaCacheSettings } from '@/core/media/settings';
import { buildConfig, updates } from '@/native/updates';
import { appAlert } from '@/shell/dialog/appAlert';
import { TwinHeader } from '@/shell/drawer/TwinHeader';
import { Chip, ChipRow } from '@/shell/form';
import { goUp } from '@/shell/navigation';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, space } from '@/shell/theme';
import { useHandler } from '@/shell/useHandler';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Card } from '@/shell/widgets/Card';
import { SettingRows, SwitchRow } from '@/shell/widgets/rows/SettingRow';

import { clearCaches, loadCacheStatus, updateCacheSettings, type CacheKind, type CacheStatus } from '../caches';
import { versionRows } from '../version';
import { Figures } from '../widgets/Figures';

/**
 * Bytes in a binary megabyte, 1024 × 1024.
 */
const MIB = 1_048_576;
/**
 * The sizes are counted in binary units, so 1.5 GB is 1536 × 1,048,576 = 1,610,612,736 bytes. A
 * chip is marked only when its bytes equal the limit exactly, so a saved limit that is not among
 * these leaves all of them unmarked.
 */
const CACHE_SIZE_OPTIONS = [
  { label: '450 MB', bytes: 450 * MIB },
  { label: '900 MB', bytes: DEFAULT_MEDIA_CACHE_MAX_BYTES },
  { label: '1.5 GB', bytes: 1536 * MIB },
];

/**
 * The kind goes to clearCaches as it stands and is also the key of the button, so it may occur
 * only once. The message is what the person reads before confirming, and has to match what
 * clearCaches removes for that kind.
 */
const CLEARS: { kind: CacheKind; label: string; message: string }[] = [
  {
    kind: 'media',
    label: 'Clear media/HLS cache',
    message: 'Downloaded thumbnails and HLS starter segments will be removed. Server data and uploads stay safe.',
  },
  {
    kind: 'data',
    label: 'Clear saved data cache',
    message: 'Cached lists, notes, profiles, and workout data will be removed. Server data stays safe.',
  },
  {
    kind: 'all',
    label: 'Clear all cache',
    message: 'Downloaded media and cached API data will be removed. Server data and uploads stay safe.',
  },
];

/** What the app keeps on this device, for whoever uses it. Stands below the tab bar and in the drawer. */
export function CacheSettingsScreen() {
  const bottomSpace = useBottomSpace(40);
  // Null means not read yet: the figures show zeros and the two switches stay locked.
  const [status, setStatus] = useState<CacheStatus | null>(null);
  const { isBusy, run } = useWork({ alert: 'Error' });

  const load = useHandler(async () => {
    // A failed reading leaves the last status on the screen and only goes to the console, as the
    // person has not asked for a change that could be lost.
    try {
      setStatus(await loadCacheStatus());
    } catch (error) {
      console.warn('The caches could not be measured', error);
    }
  });
  useLoadWhenShown(load);

  // All changes of settings and all clearings pass through here, so they share isBusy, which locks
  // the controls meanwhile, and one text for a failure.
  const change = (work: () => Promise<void>) =>
    void run(async () => {
      await work();
      // Has to follow the work, or the figures would still show the sizes and settings from
      // before. If the work fails, this is not reached.
      setStatus(await loadCacheStatus());
    }, 'The cache could not be changed.');
  // Nothing is cleared until 'Clear' is pressed in the dialog; 'Cancel' has no handler of its own.
  const confirmClear = ({ kind, message }: (typeof CLEARS)[number]) =>
    appAlert('Clear cache?', message, [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Clear', style: 'destructive', onPress: () => change(() => clearCaches(kind)) },
    ]);

  return (
    <View style={styles.screen}>
      <TwinHeader title="Storage & Cache" onBack={() => goUp('/(tabs)/profile/appsettings')} />
      <ScrollView contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>
        <Card isNamed title="Cache status" hint="Cached content loads first, then refreshes in the background.">
          <Figures rows={statusRows(status)} />
        </Card>
        <MediaCaching
          settings={status?.settings}
          isBusy={isBusy}
          onChange={(settings) => change(() => updateCacheSettings(settings))}
        />
        <Card isNamed title="Maintenance" hint="Clearing cache never deletes server data or unsynced uploads.">
          <View style={styles.buttons}>
            <Button kind="quiet" stretch label="Refresh status" disabled={isBusy} onPress={load} />
            {CLEARS.map((clear) => (
              <Button
                key={clear.kind}
                kind={clear.kind === 'all' ? 'danger' : 'quiet'}
                stretch
                label={clear.label}
                disabled={isBusy}
                onPress={() => confirmClear(clear)}
              />
            ))}
          </View>
        </Card>
        <Card isNamed title="Version" hint="Installed app and currently running OTA update.">
          <Figures rows={versionRows(buildConfig, updates)} />
        </Card>
      </ScrollView>
    </View>
  );
}

/**
 * Turns the status into label and value for Figures. The labels serve as keys there, so no two may
 * be the same.
 */
function statusRows(status: CacheStatus | null): [string, string][] {
  // A missing status counts as zero bytes, so the sum below is always a number. Sizes of 300, 200
  // and 100 bytes make a total of 600.
  const [media, hls, json] = [status?.media.usedBytes ?? 0, status?.hls.usedBytes ?? 0, status?.json.usedBytes ?? 0];
  // Free space has no such fallback. When it is unknown or 0 its row is left out, as a zero there
  // would read like a full device.
  const free = status?.media.freeDiskBytes;
  return [
    ['Media cache', formatBytes(media)],
    ['HLS video cache', formatBytes(hls)],
    ['Saved data', formatBytes(json)],
    ['Total local cache', formatBytes(media + hls + json)],
    ['Media items', String(status?.media.itemCount ?? 0)],
    ['HLS cached segments', String(status?.hls.segmentCount ?? 0)],
    ...(free ? [['Free device storage', formatBytes(free)] satisfies [string, string]] : []),
  ];
}

interface MediaCachingProps {
  /** Missing until they are read. */
  settings?: MediaCacheSettings;
  isBusy: boolean;
  /**
   * Takes only the field that has changed, such as { wifiOnly: false }, which is why the type is
   * Partial.
   */
  onChange(change: Partial<MediaCacheSettings>): void;
}

/**
 * Keeps no state: a switch or chip shows the new value only after the screen has saved it and read
 * the status again. Until the settings are there the switches show on, but locked, so that a
 * placeholder can't be turned and saved.
 */
function MediaCaching({ settings, isBusy, onChange }: MediaCachingProps) {
  // With || a limit of 0 falls back to the default just like a missing one, so the 900 MB chip is
  // marked until the settings are read.
  const limit = settings?.maxBytes || DEFAULT_MEDIA_CACHE_MAX_BYTES;
  return (
    <Card
      isNamed
      title="Media caching"
      hint="Thumbnails and HLS starter segments are kept locally with least-recently-used cleanup."
    >
      <SettingRows>
        <SwitchRow
          title="Smart prefetch"
          description="Warm nearby HLS playlists/segments and images quietly for faster playback."
          value={settings?.autoPrefetch ?? true}
          disabled={isBusy || !settings}
          onChange={(autoPrefetch) => onChange({ autoPrefetch })}
        />
        <SwitchRow
          title="Prefer Wi‑Fi for prefetch"
          description="Saved preference for downloads; low-storage protection is always active."
          value={settings?.wifiOnly ?? true}
          disabled={isBusy || !settings}
          onChange={(wifiOnly) => onChange({ wifiOnly })}
        />
        <View style={styles.limit}>
          <AppText type="bodyStrong" role="heading" aria-level={3}>
            Media + HLS cache size
          </AppText>
          <ChipRow>
            {CACHE_SIZE_OPTIONS.map(({ label, bytes }) => (
              <Chip
                key={label}
                label={label}
                selected={bytes === limit}
                disabled={isBusy}
                onPress={() => onChange({ maxBytes: bytes })}
              />
            ))}
          </ChipRow>
          <AppText type="small" color="muted">
            {`Current limit: ${formatBytes(limit)}`}
          </AppText>
        </View>
      </SettingRows>
    </Card>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { gap: space.s, paddingTop: space.s, paddingHorizontal: space.l },
  buttons: { gap: space.s },
  limit: { gap: space.m, paddingTop: space.l },
});
