import { createContext, useCallback, useContext, useImperativeHandle, useLayoutEffect, useRef, type Ref } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent, ScrollView } from 'react-native';

const NoteProblem = createContext<() => void>(() => {});
export const ProblemsInForm = NoteProblem.Provider;

/** Tells the form around it that an error box has come in. */
export function useNoteProblem(): void {
  const note = useContext(NoteProblem);
  useLayoutEffect(note, [note]);
}

/** Layout answers sooner than this. What grows later does so for another reason. */
const LAID_OUT_MS = 300;

/** An error box stands above the button that was pressed. The form scrolls by as much, so that the button stays put. */
export function useSteadyButton(ref: Ref<ScrollView> | undefined) {
  const view = useRef<ScrollView>(null);
  useImperativeHandle(ref, () => view.current!);
  const offset = useRef(0);
  const height = useRef(0);
  const notedAt = useRef(-Infinity);
  return {
    noteProblem: useCallback(() => void (notedAt.current = Date.now()), []),
    scroller: {
      ref: view,
      scrollEventThrottle: 16,
      onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
        offset.current = nativeEvent.contentOffset.y;
      },
      onContentSizeChange(_: number, newHeight: number) {
        const growth = newHeight - height.current;
        height.current = newHeight;
        if (growth <= 0 || Date.now() - notedAt.current > LAID_OUT_MS) return;
        notedAt.current = -Infinity;
        view.current?.scrollTo({ y: offset.current + growth, animated: false });
      },
    },
  };
}
