/*
 * Shows one of four faces in a card that is a link as a whole: the score, the progress towards a
 * baseline, missing nights, or an invitation to connect a watch. `deriveHeroState` makes the
 * choice from the raw block and the sports, and its `kind` decides both the content and where a
 * press leads. The three faces without a score share the `Message` layout.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { color, radius, size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon, type IconName } from '@/shell/widgets/Icon';
import { Pill } from '@/shell/widgets/signs/Pill';
import { ProgressBar } from '@/shell/widgets/waiting/ProgressBar';
import { Touchable } from '@/shell/widgets/Touchable';

import { bandColor, limiterLabel } from '../bands';
import { deriveHeroState, type ReadinessHeroState } from '../heroState';
import { WEAR_IT } from '../wellness/texts';
import { ReadinessLabel } from './ReadinessLabel';
import { ScoreArc } from './ScoreArc';

/**
 * The block is left unknown on purpose of type: nothing here reads its fields, and only
 * `deriveHeroState` interprets it.
 */
export interface ReadinessHeroProps {
  /** As Home's summary has it. */
  block: unknown;
  sports: readonly string[];
}

/** How ready somebody is today, or what is missing to know it. */
export function ReadinessHero({ block, sports }: ReadinessHeroProps) {
  const router = useRouter();
  // Derived anew in each render and not kept in state, so the face always follows the props.
  const state = deriveHeroState(block, sports);
  // Only somebody without any data is sent to the health section of the settings; the other kinds
  // open the wellness page. A new kind would go there too, but show an empty card until it gets a
  // line below.
  const open = () =>
    state.kind === 'none'
      ? router.push({ pathname: '/(tabs)/profile/appsettings', params: { section: 'health' } })
      : router.push('/wellness');
  return (
    <Touchable role="link" onPress={open} style={styles.card}>
      {state.kind === 'scored' && <Scored {...state} />}
      {state.kind === 'building' && <Building {...state} />}
      {state.kind === 'missing' && <Missing />}
      {state.kind === 'none' && <Invitation />}
    </Touchable>
  );
}

/**
 * The intersection with `kind: 'scored'` narrows the state to the one that carries a score, so no
 * field needs a check for the other kinds. Label, note and limiter stand beside the ring, and the
 * last two are left out when empty.
 */
function Scored({ score, band, label, confidence, limiter, note }: ReadinessHeroState & { kind: 'scored' }) {
  const ink = bandColor(band);
  return (
    <View style={styles.scored}>
      <ScoreArc score={score} color={ink} size={104} strokeWidth={6}>
        <AppText type="figureL" style={styles.score}>
          {Math.round(score)}
        </AppText>
        <AppText type="over" color="muted">
          READY
        </AppText>
      </ScoreArc>
      <View style={styles.texts}>
        <ReadinessLabel label={label} confidence={confidence} color={ink} />
        {note && (
          <AppText type="small" color="soft" numberOfLines={3}>
            {note}
          </AppText>
        )}
        {!!limiter && (
          <View style={styles.limiter}>
            <Pill icon="alert-circle-outline" label={limiterLabel(limiter)} color="soft" />
          </View>
        )}
      </View>
    </View>
  );
}

/**
 * With 5 of 14 days the text says "Day 5 of 14" and the bar gets 5 / 14, about 0.36. `daysNeed`
 * must not be 0, as it is the divisor.
 */
const Building = ({ daysHave, daysNeed }: { daysHave: number; daysNeed: number }) => (
  <Message
    icon="heart-pulse"
    title="Learning your baseline"
    text={`Day ${daysHave} of ${daysNeed} — keep your watch syncing and your readiness score unlocks soon.`}
  >
    <ProgressBar value={daysHave / daysNeed} label="Baseline" />
  </Message>
);

const Missing = () => <Message icon="sleep" title="Your last nights are missing" text={WEAR_IT} />;

/**
 * The call at the bottom looks like a button but is a plain view without a handler: a press on it
 * is taken by the link around the whole card.
 */
const Invitation = () => (
  <Message
    icon="watch"
    title="Unlock your readiness score"
    text="Connect your watch and Kavel learns your HRV, sleep and resting heart rate — then tells you when to push and when to recover."
  >
    <View style={styles.call}>
      <AppText type="actionMedium" color="accent">
        Connect Health
      </AppText>
      <Icon name="chevron-right" size={size.iconMedium} color="accent" />
    </View>
  </Message>
);

interface MessageProps {
  icon: IconName;
  title: string;
  text: string;
  children?: ReactNode;
}

/**
 * Puts the children below the text, where one face has its progress bar and another its call; the
 * face for missing nights passes none.
 */
const Message = ({ icon, title, text, children }: MessageProps) => (
  <View style={styles.message}>
    <View style={styles.head}>
      <Icon name={icon} color="accent" />
      <AppText type="head" role="heading" aria-level={2} style={styles.title}>
        {title}
      </AppText>
    </View>
    <AppText color="soft">{text}</AppText>
    {children}
  </View>
);

/**
 * The surface is spread last in `card`, so a property it shares with the lines before it would win
 * over them.
 */
const styles = StyleSheet.create({
  card: { padding: space.l, ...surface.raised },
  scored: { flexDirection: 'row', alignItems: 'center', gap: space.l },
  // With the word below it, the number stands in the ring's middle.
  score: { marginBottom: -space.xs },
  texts: { flex: 1, gap: space.xs },
  limiter: { flexDirection: 'row', marginTop: space.xs },
  message: { gap: space.m },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  title: { flex: 1 },
  call: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.xs,
    minHeight: size.buttonMedium,
    borderRadius: radius.pill,
    backgroundColor: color.accentGround,
  },
});
