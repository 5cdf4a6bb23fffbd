/*
 * Draws one device link request from what useDeviceLinkReview returns for the signed-in user and
 * the id in the route. A spinner stands alone until there is a record or an error; after that one
 * layout serves both sides. The device that asks sees a waiting line while the request is pending,
 * and a device that may approve gets the two buttons. Their presses go back to the hook through
 * decide, whose progress returns as busy. The screen keeps no state of its own, so what it shows
 * follows from the record, the error and busy.
 */
import { useLocalSearchParams, useRouter } from 'expo-router';
import { ScrollView, StyleSheet, View } from 'react-native';

import { OwnerPasswordDialog } from '@/e2ee/links/owner/OwnerPasswordDialog';
import { goBack } from '@/shell/navigation';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, radius, space } from '@/shell/theme';
import { useSession } from '@/shell/useSession';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Card } from '@/shell/widgets/Card';
import { Icon } from '@/shell/widgets/Icon';
import { IconRing } from '@/shell/widgets/signs/IconRing';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { Spinner } from '@/shell/widgets/Spinner';

import { useDeviceLinkReview } from '../useDeviceLinkReview';
import { DeviceLinkDetails } from '../widgets/DeviceLinkDetails';

/**
 * Worded for the device that asked, since only that one can ask again. The keys are status values,
 * so adviceOn can look a text up directly.
 */
const ENDED = {
  rejected: 'A trusted device rejected this request. Go back to ask again, or to use your recovery password.',
  expired: 'This request is over. Go back to ask again, or to use your recovery password.',
};

/** What the person can do about it. */
function adviceOn(record: ReturnType<typeof useDeviceLinkReview>['record']): string {
  // Comes first, so that the texts below reach only the asking device. A missing record ends up
  // here too: when loading fails, the warning about approving stands above the error.
  if (!record?.isCurrentDevice) {
    return 'Approve only if you started this link and the same code is visible on the new device.';
  }
  // The comparison also narrows the status to the two keys that ENDED has.
  if (record.status === 'rejected' || record.status === 'expired') return ENDED[record.status];
  return 'Open Kavel on an already trusted device. Check that the same code appears there, then approve.';
}

/** One request to let a new device in: on that device it waits here, on the others it is decided here. */
export function MessageDeviceLinkReviewScreen() {
  // Used for leaving a completed link: replace puts the messages in this screen's place, so that
  // going back doesn't lead to the finished request.
  const router = useRouter();
  const bottomSpace = useBottomSpace(space.xl);
  const { id } = useLocalSearchParams<{ id: string | string[] }>();
  const { viewerUserId } = useSession();
  // A route parameter may come as one string, as a list or not at all: 'a' and ['a', 'b'] both
  // give 'a', and a missing one gives ''.
  const requestId = ([id].flat()[0] ?? '').trim();
  // While busy names one decision, both buttons are disabled and only the matching one shows
  // progress, so a second decision can't be started from here meanwhile.
  const { busy, decide, error, record, retry } = useDeviceLinkReview(viewerUserId, requestId);
  // On a device that isn't the asking one, a pending request shows no waiting line.
  const isWaiting = record?.status === 'pending' && record.isCurrentDevice;
  // Swaps the ring for a plain circle in the colour for bad news. A completed request is kept
  // apart from these, as it gets the shield and the way to the messages.
  const isEnded = record?.status === 'rejected' || record?.status === 'expired';
  const isCompleted = record?.status === 'completed';

  // The spinner needs both to be absent: an error without a record must still reach the scrolling
  // part, where its text and "Try again" are. Record and error are drawn independently there, so a
  // failure leaves a known code and its details in view. The password dialog stands outside the
  // choice, and so stays mounted whichever part is shown.
  return (
    <View style={styles.screen}>
      <ScreenHeader title="Link new device" onBack={() => goBack('/(tabs)/messages-tab')} />
      {!record && !error ? (
        <View style={styles.checking}>
          <Spinner />
          <AppText color="soft">Checking the signed request…</AppText>
        </View>
      ) : (
        <ScrollView contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>
          <View style={styles.head}>
            {isEnded ? (
              <View style={styles.ended}>
                <Icon name="cellphone-link" size={34} color="bad" />
              </View>
            ) : (
              <IconRing icon={isCompleted ? 'shield-check-outline' : 'cellphone-link'} />
            )}
            <AppText type="head" role="heading" aria-level={2} align="center">
              {record?.isCurrentDevice ? 'Confirm on your trusted device' : 'Review device request'}
            </AppText>
            <AppText color="soft" align="center">
              {adviceOn(record)}
            </AppText>
          </View>

          {record && (
            <>
              <Card isRaised style={styles.code}>
                <AppText type="over" color="muted">
                  Comparison code
                </AppText>
                <AppText
                  type="figureL"
                  selectable
                  numberOfLines={1}
                  adjustsFontSizeToFit
                  aria-label={`Comparison code ${record.comparisonCode}`}
                >
                  {record.comparisonCode}
                </AppText>
                <AppText type="small" color="soft" align="center">
                  Compare every digit on both devices.
                </AppText>
              </Card>
              <DeviceLinkDetails record={record} />
            </>
          )}

          {isWaiting && (
            <View role="status" accessibilityLiveRegion="polite" style={styles.waiting}>
              <Spinner />
              <AppText color="soft">Waiting securely for a trusted device…</AppText>
            </View>
          )}
          {error !== '' && (
            <View role="alert" accessibilityLiveRegion="assertive" style={styles.error}>
              <AppText type="small" color="bad">
                {error}
              </AppText>
              <Button kind="quiet" size="small" label="Try again" onPress={retry} />
            </View>
          )}
          {record?.canApprove && (
            <View style={styles.actions}>
              <Button
                size="large"
                stretch
                label="Confirm and approve"
                busy={busy === 'approve'}
                disabled={busy !== undefined}
                onPress={() => void decide('approve')}
              />
              <Button
                size="large"
                kind="line"
                stretch
                label="Reject request"
                busy={busy === 'reject'}
                disabled={busy !== undefined}
                onPress={() => void decide('reject')}
              />
            </View>
          )}
          {isCompleted && (
            <Button size="large" stretch label="Open messages" onPress={() => router.replace('/messages')} />
          )}

          <AppText type="caption" color="muted" align="center">
            The notification cannot approve access. Kavel activates the new device only after signed approval, encrypted
            key transfer, and proof that the new device decrypted it.
          </AppText>
        </ScrollView>
      )}
      <OwnerPasswordDialog />
    </View>
  );
}

/**
 * The circle of an ended request has a fixed size, which leaves (64 - 34) / 2 = 15 around its
 * icon.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  checking: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.m, padding: space.xl },
  content: { gap: space.l, paddingTop: space.l, paddingHorizontal: space.l },
  head: { alignItems: 'center', gap: space.s, paddingHorizontal: space.s },
  ended: {
    width: 64,
    height: 64,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    backgroundColor: color.badGround,
  },
  code: { alignItems: 'center', gap: space.s },
  waiting: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.m },
  actions: { gap: space.s },
  error: {
    alignItems: 'flex-start',
    gap: space.m,
    padding: space.l,
    borderRadius: radius.inner,
    backgroundColor: color.badGround,
  },
});
