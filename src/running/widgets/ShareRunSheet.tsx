/*
 * Asks after a run or walk whether to post it, and with which caption, pictures and switches. What
 * the person enters lives in a draft that belongs to the run, so it outlasts the sheet; the sheet
 * itself remembers just whether it has been open long enough. Posting passes through one check,
 * `canPost`, and the caller reports back through `posting` while it sends.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { formatDuration, kilometres } from '@/core/format';
import { AttachmentPicker } from '@/shell/posting/AttachmentPicker';
import { cutCaption } from '@/shell/posting/caption';
import { FormInput } from '@/shell/form';
import { usePostDraft } from '@/shell/posting/usePostDraft';
import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Icon } from '@/shell/widgets/Icon';
import { SettingRows, SwitchRow } from '@/shell/widgets/rows/SettingRow';
import { Sheet } from '@/shell/widgets/layers/Sheet';
import { StillView } from '@/shell/widgets/press/StillView';

import { formatPace } from '../format';
import { draftSubjectOf, type ShareRunOptions } from '../sharing';

export interface ShareRunSheetProps {
  visible: boolean;
  runId: string;
  distanceKm: number;
  durationS: number;
  /** Offers the switch for the map. */
  hasRoute: boolean;
  posting: boolean;
  onPost(options: ShareRunOptions): void;
  /**
   * Also what closing the sheet does, not just the button "Not now".
   */
  onSkip(): void;
  isWalk?: boolean;
}

/** Who taps on where a button was a moment ago hasn't decided to post. */
const ARMED_AFTER_MS = 900;

/** Asks whether a run goes on the feed, and with what. What was written about it before, and not posted, stands there. */
export const ShareRunSheet = ({ visible, ...sheet }: ShareRunSheetProps) => (visible ? <OpenSheet {...sheet} /> : null);

/**
 * Stands apart from `ShareRunSheet` so that its state begins anew with each opening. In one
 * component the waiting time would run from the first mount, perhaps long before the sheet is
 * seen.
 */
function OpenSheet({
  runId,
  distanceKm,
  durationS,
  hasRoute,
  posting,
  onPost,
  onSkip,
  isWalk = false,
}: Omit<ShareRunSheetProps, 'visible'>) {
  const kind = isWalk ? 'walk' : 'run';
  const title = `Nice ${kind}! Share it to the feed?`;
  const { caption, showMap, showSplits, attached, change } = usePostDraft(draftSubjectOf(runId));
  const [isArmed, setIsArmed] = useState(false);
  // Runs once per opening. The cleanup stops the timer when the sheet closes before the time is
  // up.
  useEffect(() => {
    const timer = setTimeout(() => setIsArmed(true), ARMED_AFTER_MS);
    return () => clearTimeout(timer);
  }, []);

  // While attachments are still being picked the list isn't final, and a post would go out without
  // them.
  const canPost = isArmed && !posting && !attached.isPicking;
  // Checks for itself, so a press that reaches the button too early or twice does nothing.
  const post = () => {
    // Trimmed here and not while typing: the field shows the draft's caption, and a space at the
    // end would vanish before the next word. `showMap` goes along even where a run has no route
    // and its switch isn't offered.
    if (canPost) onPost({ caption: caption.trim(), showMap, showSplits, attachments: attached.attachments });
  };
  // 5 km in 1500 s go in as 5000 metres and 300 seconds per kilometre. A distance of zero gives
  // null instead of a division by zero.
  const figures = [
    kilometres(distanceKm * 1000),
    formatPace(distanceKm > 0 ? durationS / distanceKm : null),
    formatDuration(durationS),
  ];

  // A tap beside the sheet doesn't close it, so a stray one can't count as "Not now". Once
  // `posting` is on, the picker and "Not now" are disabled, while the caption and the switches
  // stay open to change.
  return (
    <Sheet
      name={title}
      closesOutside={false}
      onClose={onSkip}
      footer={
        <View style={styles.footer}>
          <StillView isStill={!canPost} style={!canPost && styles.waiting}>
            <Button label={posting ? 'Posting…' : 'Post to feed'} size="large" stretch onPress={post} />
          </StillView>
          <Button label="Not now" kind="text" stretch disabled={posting} onPress={onSkip} />
          <AppText type="caption" color="muted" align="center">
            Your {kind} is saved either way — only you decide what goes on the feed.
          </AppText>
        </View>
      }
    >
      <View style={styles.title}>
        <Icon name={isWalk ? 'walk' : 'run-fast'} color="accent" />
        <AppText type="head" role="heading" style={styles.fill}>
          {title}
        </AppText>
      </View>
      <AppText type="figureS" color="accent" style={styles.figures}>
        {figures.join(' · ')}
      </AppText>
      <FormInput
        label={`Say something about this ${kind}… (optional)`}
        value={caption}
        onChangeText={(text) => change({ caption: cutCaption(text) })}
        multiline
      />
      <View style={styles.media}>
        <AttachmentPicker attachments={attached} disabled={posting} />
      </View>
      <SettingRows>
        {[
          hasRoute && (
            <SwitchRow
              key="map"
              title="Show route map"
              value={showMap}
              onChange={(isOn) => change({ showMap: isOn })}
            />
          ),
          <SwitchRow
            key="splits"
            title="Show km splits"
            value={showSplits}
            onChange={(isOn) => change({ showSplits: isOn })}
          />,
        ]}
      </SettingRows>
    </Sheet>
  );
}

/**
 * The figures are set in by an icon's width and the gap of the title's line, to stand under the
 * title's words.
 */
const styles = StyleSheet.create({
  title: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  fill: { flex: 1 },
  figures: { marginTop: space.s, marginBottom: space.l, paddingLeft: size.iconLarge + space.s },
  media: { marginTop: space.s },
  footer: { gap: space.s },
  waiting: { opacity: 0.6 },
});
