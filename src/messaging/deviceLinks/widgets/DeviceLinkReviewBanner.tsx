/*
 * Announces the first actionable device-link request from the store and opens its route when
 * pressed. The requests' ends drive a clock, and the later of that clock and the last sync decides
 * which requests still count and how many minutes are shown. Nothing is rendered when the banner
 * is disabled, when the store holds another user's requests, or when no request is left to
 * announce.
 */
import { router, usePathname } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import type { BannerProps } from '@/shell/registry';
import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { actionableDeviceLinks, endOf, platformLabel } from '../records';
import { useDeviceLinkStore } from '../store';
import { minutesLeft, useClock } from '../useClock';

/** Tells above every screen that a new device wants to be let in, and covers nothing of it. */
export function DeviceLinkReviewBanner({ enabled, viewerUserId }: BannerProps) {
  const requests = useDeviceLinkStore((store) => store.pendingRequests);
  const owner = useDeviceLinkStore((store) => store.viewerUserId);
  const path = usePathname();
  const { top } = useInsets();
  // Without ends the clock sets no timer and keeps its old time. If a request with 61 seconds left
  // arrives an hour after mounting, that old time alone would give 62 min; taking lastSyncedAt
  // when it is later gives 2.
  const clock = useClock(enabled ? requests.map(endOf) : []);
  // The clock stands while there is nothing to announce.
  const now = useDeviceLinkStore((store) => Math.max(clock, store.lastSyncedAt ?? 0));

  // Leaves out the request whose own screen is open, so it is neither announced nor counted among
  // the others.
  const [first, ...others] = actionableDeviceLinks(requests, now).filter(({ route }) => route !== path);
  // Stands after all the hooks, which React needs to run in the same order on every render.
  if (!enabled || viewerUserId === null || owner !== viewerUserId || !first) return null;
  const more = others.length > 0 ? ` · +${others.length} more` : '';
  return (
    <View style={[styles.place, { paddingTop: top + space.s }]}>
      <Touchable
        role="button"
        aria-label="Review new encrypted messaging device request"
        onPress={() => router.push(first.route)}
        style={styles.banner}
      >
        <View style={styles.dot} />
        <View style={styles.texts}>
          <AppText type="bodyStrong" numberOfLines={1}>
            New device wants access
          </AppText>
          <AppText type="caption" color="soft" numberOfLines={1}>
            {`${platformLabel(first.platform)} · Review within ${minutesLeft(endOf(first), now)} min${more}`}
          </AppText>
        </View>
        <AppText type="actionSmall" color="accent">
          Review
        </AppText>
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { paddingHorizontal: space.m, paddingBottom: space.s },
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: size.field,
    paddingVertical: space.s,
    paddingHorizontal: space.l,
    borderRadius: radius.inner,
    backgroundColor: color.high,
  },
  dot: { width: 8, height: 8, borderRadius: radius.pill, backgroundColor: color.accent },
  texts: { flex: 1 },
});
