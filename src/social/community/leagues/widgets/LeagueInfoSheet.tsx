/*
 * Explains the rules of the leagues in a sheet, one block for each entry of a constant list.
 * Nothing is loaded or computed from the viewer's data, so the text is the same for everybody.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Icon, type IconName } from '@/shell/widgets/Icon';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import { TIER_ORDER, tierName } from '../tiers';

/**
 * These texts are prose and are tied to no code that scores or ranks, so a change to the caps, the
 * league size or the reset day has to be made here too. Only the ladder follows the code: it is
 * built once, when the module loads, from TIER_ORDER and reads "Dawn → Ridge → Summit → Zenith →
 * Horizon". Titles double as React keys and must stay unique.
 */
const rules: { icon: IconName; title: string; text: string }[] = [
  {
    icon: 'lightning-bolt',
    title: 'Earning XP',
    text:
      'Every run, walk, workout or coached session earns XP. It comes from showing up and from how long and how hard ' +
      'you trained, never from speed or distance: walkers and runners compete fairly. Training on a green readiness ' +
      'day earns a small bonus.',
  },
  {
    icon: 'sleep',
    title: "Rest days don't cost you",
    text:
      "XP is capped every day, so one heroic session can't outscore a consistent week and nobody wins by " +
      'overtraining. Showing up on most days is enough to compete.',
  },
  {
    icon: 'trophy-outline',
    title: 'Weekly leagues',
    text:
      'Each week you compete with about 30 athletes of similar recent activity. The board resets on Sunday night: ' +
      'finish in the green zone and you move up, finish in the red zone and you drop a tier. ' +
      `The ladder climbs ${TIER_ORDER.map(tierName).join(' → ')}.`,
  },
  {
    icon: 'shield-star-outline',
    title: 'Your level is forever',
    text:
      'All XP you ever earn adds up to your lifetime level, the badge next to your name. It only goes up: no rest, ' +
      'injury or demotion can take it away.',
  },
  {
    icon: 'scale-balance',
    title: 'Fair play',
    text:
      'Manual and treadmill entries count, with a smaller XP limit because they are self-reported. Imports from ' +
      'watches get a plausibility check: what looks like a vehicle ride stays in your history but scores nothing.',
  },
];

/**
 * The sheet's own way of closing and the button share one `onClose`, and whoever shows the sheet
 * must then take it away, since it holds no open state. Each title is a level 2 heading, so a
 * screen reader can step from rule to rule.
 */
export const LeagueInfoSheet = ({ onClose }: { onClose(): void }) => (
  <Sheet
    title="How leagues work"
    onClose={onClose}
    footer={<Button label="Got it" size="large" stretch onPress={onClose} />}
  >
    <View style={styles.rules}>
      {rules.map(({ icon, title, text }) => (
        <View key={title} style={styles.rule}>
          <View style={styles.ring}>
            <Icon name={icon} size={size.iconMedium} color="accent" />
          </View>
          <View style={styles.texts}>
            <AppText type="bodyStrong" role="heading" aria-level={2} style={styles.title}>
              {title}
            </AppText>
            <AppText type="small" color="soft">
              {text}
            </AppText>
          </View>
        </View>
      ))}
    </View>
  </Sheet>
);

/**
 * The ring is a 40 by 40 square rounded to a circle. `flex: 1` on the texts gives them the width
 * that is left beside it; without it long paragraphs wouldn't wrap inside the row.
 */
const styles = StyleSheet.create({
  rules: { gap: space.l, paddingBottom: space.s },
  rule: { flexDirection: 'row', gap: space.m },
  ring: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    backgroundColor: color.accentGround,
  },
  texts: { flex: 1, gap: 2 },
  title: { fontWeight: '700' },
});
