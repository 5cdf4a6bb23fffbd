/*
 * Lets the runner change the audio cue settings, with switches for the yes-or-no ones and chips
 * for those with a few fixed values. There is no save step: each press writes one field to the
 * store, and the controls redraw from the store rather than from state of their own. Closing the
 * sheet therefore has nothing to commit or undo.
 */
import { StyleSheet, View } from 'react-native';

import { Chip, ChipRow } from '@/shell/form';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { SettingRows, SwitchRow } from '@/shell/widgets/rows/SettingRow';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import { useAudioCuesStore, type AudioCueSettings } from './store';

/**
 * Limited to boolean settings, because each name both reads the switch's value and is the key
 * written back on a change.
 */
type SwitchName = 'events' | 'splits' | 'paceAlerts' | 'autoPause';

const switches: { name: SwitchName; title: string; description: string }[] = [
  { name: 'events', title: 'Start / pause / finish', description: 'Spoken status announcements' },
  { name: 'splits', title: 'Distance & pace updates', description: 'Spoken at the interval below' },
  { name: 'paceAlerts', title: 'Pace alerts', description: 'Nudges when off a workout target pace' },
  { name: 'autoPause', title: 'Auto-pause', description: 'Clock stops when you stop, restarts when you move' },
];

/** What is said during a run, how loud and how often. Open it whenever: a change holds at once. */
export function AudioCuesSheet({ onClose }: { onClose(): void }) {
  // Taken without a selector, so the sheet redraws on any change in the store and the switches
  // stay current.
  const settings = useAudioCuesStore();
  return (
    <Sheet title="Audio cues & tracking" onClose={onClose}>
      <SettingRows>
        {switches.map(({ name, ...row }) => (
          <SwitchRow key={name} {...row} value={settings[name]} onChange={(value) => settings.set({ [name]: value })} />
        ))}
      </SettingRows>
      <View style={styles.choices}>
        <Choice title="Update every" name="feedbackKm" values={[0.5, 1]} labelOf={(km) => `${km} km`} />
        <Choice
          title="Voice volume"
          name="volume"
          values={['normal', 'quiet']}
          labelOf={(volume) => (volume === 'quiet' ? 'Quiet' : 'Normal')}
        />
        <Choice
          title="Countdown"
          name="countdownS"
          values={[0, 3, 5, 10]}
          labelOf={(seconds) => (seconds === 0 ? 'Off' : `${seconds}s`)}
        />
      </View>
    </Sheet>
  );
}

/**
 * `Name` ties the values and the label function to one setting: with `countdownS` both work on
 * numbers, with `volume` on "normal" and "quiet".
 */
interface ChoiceProps<Name extends keyof AudioCueSettings> {
  title: string;
  name: Name;
  /**
   * A chip is selected by strict equality, so a stored value outside this list leaves the whole
   * row unselected.
   */
  values: readonly AudioCueSettings[Name][];
  labelOf(value: AudioCueSettings[Name]): string;
}

function Choice<Name extends keyof AudioCueSettings>({ title, name, values, labelOf }: ChoiceProps<Name>) {
  // Follows a single field, so a change elsewhere in the store gives this group no reason of its
  // own to redraw.
  const chosen = useAudioCuesStore((settings) => settings[name]);
  const { set } = useAudioCuesStore.getState();
  return (
    <View role="group" aria-label={title} style={styles.choice}>
      <AppText type="bodyStrong">{title}</AppText>
      <ChipRow>
        {values.map((value) => (
          <Chip
            key={String(value)}
            label={labelOf(value)}
            selected={value === chosen}
            onPress={() => set({ [name]: value })}
          />
        ))}
      </ChipRow>
    </View>
  );
}

const styles = StyleSheet.create({
  choices: { gap: space.l, marginTop: space.l },
  choice: { gap: space.s },
});
