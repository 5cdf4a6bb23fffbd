import { useCallback, useRef, useState } from 'react';
import type { LayoutChangeEvent, ScrollView } from 'react-native';
import { useFocusEffect, useLocalSearchParams, useNavigation } from 'expo-router';

const AIR = 12;
/** Rows above may still be on their way. */
const PAUSE_MS = 250;

/** Leads to the section that the route names, once it is known where that lies. */
export function useScrollToSection() {
  const navigation = useNavigation<{ setParams(params: { section?: string }): void }>();
  const { section } = useLocalSearchParams<{ section?: string }>();
  const scroller = useRef<ScrollView>(null);
  const [tops, setTops] = useState<Readonly<Record<string, number>>>({});
  const top = section === undefined ? undefined : tops[section];

  useFocusEffect(
    useCallback(() => {
      if (top === undefined) return;
      const timer = setTimeout(
        () => scroller.current?.scrollTo({ y: Math.max(0, top - AIR), animated: true }),
        PAUSE_MS,
      );
      return () => clearTimeout(timer);
    }, [top]),
  );

  // The screen stays when one leaves it. Coming back shows the place one left, unless another section is asked for.
  useFocusEffect(
    useCallback(
      () => () => {
        if (section) navigation.setParams({ section: undefined });
      },
      [section, navigation],
    ),
  );

  const onSectionLayout = (name: string) => (event: LayoutChangeEvent) => {
    const { y } = event.nativeEvent.layout;
    setTops((known) => (known[name] === y ? known : { ...known, [name]: y }));
  };
  return { scroller, onSectionLayout };
}
