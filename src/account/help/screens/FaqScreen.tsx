/*
 * Lists the questions by section and unfolds the answer to the one that was tapped. The state is a
 * single key, so opening one question closes the one before. When the screen loses focus, the key
 * is cleared, except on the way to the tour: replayTour raises a flag first, and the cleanup of
 * the focus effect reads it.
 */
import { useCallback, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useFocusEffect, useRouter } from 'expo-router';

import { color, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

import { FAQ_SECTIONS } from '../faq';
import { HelpPage, HelpSection } from '../widgets/HelpPage';

/** Answers one question at a time. */
export function FaqScreen() {
  const router = useRouter();
  // The key of the open question, or null while all are closed.
  const [opened, setOpened] = useState<string | null>(null);
  // A ref and not state, because the cleanup below was made in an earlier render and still has to
  // see the latest value.
  const isTouring = useRef(false);
  // Each visit starts with all answers closed; the tour is part of one.
  useFocusEffect(
    useCallback(() => {
      // Lowered on each return, so that leaving after the tour closes the answer again. The
      // callback around this has to stay the same between renders: a new one would run the cleanup
      // while the screen is in view and close an answer just opened.
      isTouring.current = false;
      return () => {
        if (!isTouring.current) setOpened(null);
      };
    }, []),
  );
  const replayTour = () => {
    // Has to come before the push, which takes the focus away and so sets off the cleanup.
    isTouring.current = true;
    router.push({ pathname: '/auth/tutorial', params: { replay: '1' } });
  };
  return (
    <HelpPage title="Help & FAQ">
      <Button label="Replay the welcome tour" kind="tonal" icon="play-circle" stretch onPress={replayTour} />
      {FAQ_SECTIONS.map(({ title, icon, items }) => (
        <HelpSection key={title} title={title} icon={icon}>
          {items.map(({ q, a }, index) => {
            // Built the same way for each question, so comparing it with opened is enough to find
            // the open one. Tapping that one again sets null.
            const key = `${title}:${q}`;
            return (
              <View key={key} style={index > 0 && styles.parted}>
                <Question
                  question={q}
                  answer={a}
                  isOpen={key === opened}
                  onPress={() => setOpened(key === opened ? null : key)}
                />
              </View>
            );
          })}
        </HelpSection>
      ))}
    </HelpPage>
  );
}

interface QuestionProps {
  question: string;
  answer: string;
  isOpen: boolean;
  onPress(): void;
}

/**
 * The answer is only mounted while open, so screen readers don't come across closed ones.
 * aria-expanded tells them which state the question is in.
 */
const Question = ({ question, answer, isOpen, onPress }: QuestionProps) => (
  <>
    <Touchable role="button" aria-expanded={isOpen} onPress={onPress} style={styles.question}>
      <AppText type="bodyStrong" color={isOpen ? 'accent' : 'text'} style={styles.text}>
        {question}
      </AppText>
      <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} size={size.iconMedium} color="muted" />
    </Touchable>
    {isOpen && (
      <AppText color="soft" style={styles.answer}>
        {answer}
      </AppText>
    )}
  </>
);

/**
 * The height of 56 is a minimum: a short question stays easy to tap, and a long one can wrap and
 * grow.
 */
const styles = StyleSheet.create({
  parted: { borderTopWidth: 1, borderTopColor: color.divider },
  question: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 56, paddingVertical: space.m },
  text: { flex: 1 },
  answer: { paddingBottom: space.l },
});
