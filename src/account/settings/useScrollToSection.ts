import { useCallback, useRef, useState } from 'react';
import type { LayoutChangeEvent, ScrollView } from 'react-native';
import { useFocusEffect, useLocalSearchParams, useNavigation } from 'expo-router';

const AIR = 12;
/** Rows above may still be on their way. */
const PAUSE_MS = 250;

/** Leads to the section that the route names, once it is known where that lies. */
export function useScrollToSection(name: string) {
  const navigation = useNavigation<{ setParams(params: { section?: string }): void }>();
  const { section } = useLocalSearchParams<{ section?: string }>();
  const scroller = useRef<ScrollView>(null);
  const [top, setTop] = useState<number>();
  const isWanted = section === name;

  useFocusEffect(
    useCallback(() => {
      if (!isWanted || top === undefined) return;
      const timer = setTimeout(
        () => scroller.current?.scrollTo({ y: Math.max(0, top - AIR), animated: true }),
        PAUSE_MS,
      );
      return () => clearTimeout(timer);
    }, [isWanted, top]),
  );

  // The screen stays when one leaves it. Coming back shows the place one left, unless another section is asked for.
  useFocusEffect(
    useCallback(
      () => () => {
        if (isWanted) navigation.setParams({ section: undefined });
      },
      [isWanted, navigation],
    ),
  );

  return { scroller, onSectionLayout: ({ nativeEvent }: LayoutChangeEvent) => setTop(nativeEvent.layout.y) };
}
