/*
 * Shows the tab bar as a list: first the sections in it, in order and with arrows, then the hidden
 * ones with a switch to bring them back. The navigation store holds the bar, applies its limits
 * and saves it; this component passes on taps and tells the person when a change was refused or
 * failed. Nutrition is left out of the list while its tracking is off, though it keeps its place
 * in the store.
 */
import { StyleSheet, View } from 'react-native';

import { FIXED_NAV_ITEMS, isPrefKey, NAV_TAB_OPTIONS, type NavKey, type NavTabKey } from '@/core/navPrefs/layout';
import { useNavPrefsStore } from '@/core/navPrefs/store';
import { useProfileStore } from '@/core/profile/store';
import { appAlert } from '@/shell/dialog/appAlert';
import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { FittedText } from '@/shell/widgets/FittedText';
import { Icon } from '@/shell/widgets/Icon';
import { IconButton } from '@/shell/widgets/IconButton';
import { SettingRows } from '@/shell/widgets/rows/SettingRow';
import { Switch, SWITCH_WIDTH } from '@/shell/widgets/fields/Switch';

import { useLasting } from '../useLasting';

/**
 * Both kinds together, because a row looks up its icon and label by key and the layout mixes the
 * two.
 */
const ITEMS = [...NAV_TAB_OPTIONS, ...FIXED_NAV_ITEMS];
const RESTORED = 'Your previous navigation bar was restored. Please try again.';

/**
 * Takes a change that is already running and ends its rejection in a dialog. Putting the former
 * bar back is the store's work, not done here.
 */
const orTell = (change: Promise<void>, title: string) => void change.catch(() => appAlert(title, RESTORED));

/** Which sections have a button in the tab bar, and in which order. */
export function BarEditor() {
  const { tabs, layout, saving, toggleTab, moveTab, reset } = useNavPrefsStore();
  const nutritionTracking = useProfileStore((profile) => profile.nutritionTracking);
  // Dims the controls only when saving takes longer than a moment, so a quick save causes no
  // flicker. It therefore lags behind `saving`, and `toggle` has to ask `saving` itself.
  const isOff = useLasting(saving);

  const isOffered = (key: NavKey) => key !== 'nutrition' || nutritionTracking;
  const shown = layout.filter(isOffered);
  // Drawn from the optional sections alone, so one that always stays can't turn up here.
  const hidden = NAV_TAB_OPTIONS.filter(({ key }) => !tabs.includes(key) && isOffered(key));
  const toggle = (key: NavTabKey) => {
    // Remembered from before the change, to be compared with the state after it.
    const isOn = tabs.includes(key);
    const change = async () => {
      // If saving fails this throws, the comparison below is skipped, and `orTell` shows its own
      // dialog instead.
      await toggleTab(key);
      // Read afresh from the store: `tabs` still holds the list from the render in which the tap
      // happened.
      const isStillOn = useNavPrefsStore.getState().tabs.includes(key);
      // The store refuses without throwing, so an unchanged state is the only sign of it. With
      // only Feed in the bar, hiding it gives true before and after: "One has to stay." With four
      // in it, adding Explore gives false twice: "Hide another one first."
      if (isStillOn === isOn) appAlert('Pick 1–4 tabs', isOn ? 'One has to stay.' : 'Hide another one first.');
    };
    // Of two quick taps the second is one too many.
    if (!saving) orTell(change(), 'Could not save navigation');
  };
  // Passes a direction and no index, as places on screen and in the layout can differ. With feed,
  // nutrition, running and tracking off, Running is drawn as 2 but stands third in the layout.
  const move = (key: NavKey, step: -1 | 1) => orTell(moveTab(key, step), 'Could not save navigation');

  return (
    <View>
      <SettingRows>
        {[
          ...shown.map((key, index) => (
            <BarRow
              key={key}
              item={key}
              place={index + 1}
              isLast={index === shown.length - 1}
              disabled={isOff}
              onMove={(step) => move(key, step)}
              onHide={isPrefKey(key) ? () => toggle(key) : undefined}
            />
          )),
          ...hidden.map(({ key, label, icon }) => (
            <View key={key} style={styles.row}>
              <View style={styles.place} />
              <Icon name={icon} color="muted" />
              <View style={styles.label}>
                <AppText type="bodyStrong">{label}</AppText>
                <AppText type="small" color="muted">
                  Hidden
                </AppText>
              </View>
              <Switch label={label} value={false} disabled={isOff} onChange={() => toggle(key)} />
            </View>
          )),
        ]}
      </SettingRows>
      <AppText type="small" color="muted" style={styles.hint}>
        Pick 1–4 tabs and use the arrows to set the bar's left-to-right order. Home, Messages and Profile always stay
        (🔒) but can be moved anywhere; the + button stays centered. Anything hidden is still reachable from Profile or
        the + menu.
      </AppText>
      <View style={styles.reset}>
        <Button
          size="small"
          kind="quiet"
          label="Reset to default"
          disabled={isOff}
          onPress={() => orTell(reset(), 'Could not reset navigation')}
        />
      </View>
    </View>
  );
}

interface BarRowProps {
  item: NavKey;
  /** From 1, from left to right. */
  place: number;
  /**
   * Last among the drawn rows, which needn't be the last in the stored layout.
   */
  isLast: boolean;
  /**
   * Covers both arrows and the switch, on top of the limits at either end.
   */
  disabled: boolean;
  /**
   * -1 is towards the left of the bar, which is up in this list; 1 is right and down.
   */
  onMove(step: -1 | 1): void;
  /** Missing for what always stays. */
  onHide?(): void;
}

/**
 * Keeps no state of its own. Whether `onHide` is given decides between a switch, which is drawn as
 * on because a row here is in the bar, and a lock.
 */
function BarRow({ item, place, isLast, disabled, onMove, onHide }: BarRowProps) {
  // The `!` relies on each key of the layout being in one of the two lists; a key in neither would
  // throw here while drawing.
  const { icon, label } = ITEMS.find(({ key }) => key === item)!;
  return (
    <View style={styles.row}>
      <AppText type="figureS" color="muted" align="right" style={styles.place}>
        {place}
      </AppText>
      <Icon name={icon} color="soft" />
      <View style={styles.label}>
        <FittedText type="bodyStrong" minimumScale={0.72}>
          {label}
        </FittedText>
      </View>
      <IconButton
        icon="chevron-up"
        label={`Move ${label} to the left`}
        disabled={disabled || place === 1}
        onPress={() => onMove(-1)}
      />
      <IconButton
        icon="chevron-down"
        label={`Move ${label} to the right`}
        disabled={disabled || isLast}
        onPress={() => onMove(1)}
      />
      {onHide ? (
        <Switch label={label} value disabled={disabled} onChange={onHide} />
      ) : (
        <View role="img" aria-label={`${label} always stays`} style={styles.lock}>
          <Icon name="lock-outline" size={size.iconMedium} color="muted" />
        </View>
      )}
    </View>
  );
}

/**
 * Fixed widths keep the columns in line: hidden rows draw an empty `place` so that their icons sit
 * under the others, and the lock takes a switch's width so that the arrows beside it don't shift.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 56 },
  place: { width: 12, marginRight: space.m },
  label: { flex: 1, marginLeft: space.m },
  lock: { width: SWITCH_WIDTH, alignItems: 'center' },
  hint: { paddingVertical: space.m },
  reset: { alignItems: 'flex-start', paddingBottom: space.m },
});
