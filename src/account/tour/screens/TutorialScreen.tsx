/*
 * Leads through the slides of the tour by swiping or by button. The index is the one state behind
 * the dots, the button's label and the remembered place, and both ways of moving set it. Outside a
 * replay, each new slide is noted as the place to go on from. Skipping and finishing take the same
 * way out.
 */
import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useLocalSearchParams, useRouter } from 'expo-router';

import { useProfileStore } from '@/core/profile/store';
import { endFirstSteps, goOnTo } from '@/shell/firstSteps';
import { startOver } from '@/shell/navigation';
import { Pager, type PagerHandle } from '@/shell/gestures/Pager';
import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Icon } from '@/shell/widgets/Icon';
import { PinnedAction } from '@/shell/widgets/buttons/PinnedAction';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { TUTORIAL_SLIDES, type TutorialSlide } from '../slides';

/** Shows what the app can do, at the end of the sign-up and again from the help. */
export function TutorialScreen() {
  const router = useRouter();
  const insets = useInsets();
  const { replay, slide } = useLocalSearchParams<{ replay?: string; slide?: string }>();
  const nutritionTracking = useProfileStore((store) => store.nutritionTracking);
  // Slides about nutrition are left out for those who don't track it, so page numbers count within
  // the filtered list and not within TUTORIAL_SLIDES.
  const slides = TUTORIAL_SLIDES.filter(({ nutrition }) => nutritionTracking || !nutrition);
  const pager = useRef<PagerHandle>(null);
  // The slide comes from the address as text and may be missing or out of range. With 5 slides,
  // '9' becomes 4, '-2' becomes 0, and a missing or unreadable one becomes 0 as well. It sits in
  // state so that the pager's first page stays the same when the address changes later.
  const [first] = useState(() => Math.min(Math.max(0, Number(slide) || 0), slides.length - 1));
  const [index, setIndex] = useState(first);
  // Uses >= because the list can get shorter while the screen is open, when nutrition tracking
  // goes off; the index could then lie past the end.
  const isLast = index >= slides.length - 1;
  // Who closes the app goes on at this slide.
  useEffect(() => {
    // A replay must not be noted, or somebody who only looks at the tour again would be put back
    // into the first steps.
    if (!replay) void goOnTo(`/auth/tutorial?slide=${index}`);
  }, [index, replay]);

  const finish = () => {
    // A replay returns to where it was opened from. Without a screen to go back to, it leaves by
    // the same way as a first run, so the button never leads nowhere.
    if (replay && router.canGoBack()) return router.back();
    endFirstSteps();
    // The time gives each call a new parameter, so the address differs from an earlier one.
    startOver('/workouts/live_feed', { t: String(Date.now()) });
  };
  // On the last slide there is no next page, so the button ends the tour instead.
  const goOn = () => {
    if (isLast) return finish();
    pager.current?.setPage(index + 1);
    // Sets the index at once without waiting for the pager, so dots and label change with the
    // press. The pager's own report later brings the same number, and after a swipe it is the only
    // source.
    setIndex(index + 1);
  };

  return (
    <View style={[styles.screen, { paddingTop: insets.top + space.s }]}>
      <View style={styles.skip}>
        <Button label="Skip" kind="text" onPress={finish} />
      </View>
      <Pager
        ref={pager}
        initialPage={first}
        tabIndex={0}
        onPageSelected={({ nativeEvent }) => setIndex(nativeEvent.position)}
        style={styles.pager}
      >
        {slides.map((slide) => (
          <Slide key={slide.title} {...slide} />
        ))}
      </Pager>
      <PinnedAction
        label={isLast ? "Let's go" : 'Next'}
        onPress={goOn}
        above={
          <View role="img" aria-label={`Page ${index + 1} of ${slides.length}`} style={styles.dots}>
            {slides.map(({ title }, place) => (
              <View key={title} style={[styles.dot, place === index && styles.current]} />
            ))}
          </View>
        }
      />
    </View>
  );
}

/**
 * Scrolls when large text or a small screen makes the slide too high. Otherwise the content grows
 * to the full height and stands in the middle.
 */
const Slide = ({ icon, title, body }: TutorialSlide) => (
  <ScrollView contentContainerStyle={styles.slide}>
    <View style={styles.badge}>
      <Icon name={icon} size={64} color="accent" />
    </View>
    <AppText type="figureL" role="heading" align="center">
      {title}
    </AppText>
    <AppText color="soft" align="center" style={styles.body}>
      {body}
    </AppText>
  </ScrollView>
);

/**
 * The body reserves 5 × 22 = 110 in height, so a text longer than that would shift the sign and
 * the title on its slide. The current dot is three times as wide as the others, so it differs by
 * shape and not by color alone.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  skip: { alignItems: 'flex-end', paddingRight: space.s },
  pager: { flex: 1 },
  slide: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: space.l, padding: space.xl },
  badge: {
    width: 136,
    height: 136,
    alignItems: 'center',
    justifyContent: 'center',
    marginBottom: space.l,
    borderWidth: 1,
    borderColor: color.accentLine,
    borderRadius: radius.pill,
    backgroundColor: color.accentGround,
    // Fades the ground out towards the ring.
    boxShadow: `inset 0 0 46px 18px ${color.ground}`,
  },
  // As high as the longest, so that sign and title stay where they are from slide to slide.
  body: { maxWidth: 320, minHeight: 5 * 22 },
  dots: { flexDirection: 'row', justifyContent: 'center', gap: space.s, paddingBottom: space.m },
  dot: { width: 8, height: 8, borderRadius: radius.pill, backgroundColor: color.outline },
  current: { width: 24, backgroundColor: color.accent },
});
