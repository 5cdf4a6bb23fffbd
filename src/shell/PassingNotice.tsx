/*
 * Holds one short notice outside of any screen and floats it above the tab bar, so that a screen
 * can leave a message behind as it closes. It goes when its card ends, when its action is
 * followed, or when its own screen opens.
 */
import { useEffect } from 'react';
import { usePathname } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { createAccountStore } from '@/core/accountStore';

import { TAB_BAR_CLEARANCE } from './tabs/barGeometry';
import { space } from './theme';
import { ToastCard } from './widgets/layers/Toast';
import { useInsets } from './widgets/look/useInsets';

interface Notice {
  text: string;
  action?: { label: string; onPress(): void };
  /** The path of a screen where it can be seen anyway. */
  seenAt?: string;
}

interface NoticeStore {
  notice: Notice | null;
}

const useNotice = createAccountStore<NoticeStore, { tell(notice: Notice | null): void }>(
  { notice: null },
  ({ set }) => ({
    // A new notice replaces the one that stands; there is no queue.
    tell: (notice) => set({ notice }),
  }),
);

/** For what a screen still has to say when it closes: it floats over whatever shows then. */
export const tellInPassing = (notice: Notice): void => useNotice.getState().tell(notice);

export function PassingNotice() {
  const { notice, tell } = useNotice();
  const path = usePathname();
  const { bottom } = useInsets();
  // The path has to match exactly. Without `seenAt` nothing matches.
  const isSeen = notice !== null && path === notice.seenAt;
  // Hiding it isn't enough: left in the store, it would come up on the next screen.
  useEffect(() => {
    if (isSeen) tell(null);
  }, [isSeen, tell]);
  if (!notice || isSeen) return null;
  const { text, action } = notice;
  const end = () => tell(null);
  const follow = action && {
    label: action.label,
    onPress() {
      // Clears first, so that a notice which the action itself tells isn't wiped out.
      end();
      action.onPress();
    },
  };
  return (
    <View style={[styles.place, { bottom: bottom + TAB_BAR_CLEARANCE + space.l }]}>
      <ToastCard text={text} action={follow} onEnd={end} />
    </View>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', left: space.l, right: space.l, alignItems: 'center', pointerEvents: 'box-none' },
});
