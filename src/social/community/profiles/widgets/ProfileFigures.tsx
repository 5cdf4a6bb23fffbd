/*
 * Shows the followers, the followed and the level of a profile in one row, with the follow button
 * at its end. The user comes in as a prop, while a press goes to the profile store, whose change
 * returns as a new prop. The two counts lead to their lists only where the viewer may see the
 * content.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useRouter } from 'expo-router';

import { counted } from '@/core/format';
import { useAuthStore } from '@/core/session/store';
import { SIGN_IN_PATH } from '@/shell/navigation';
import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';
import { isFollowed } from '@/social/follow';

import type { PublicProfile } from '../records';
import { usePublicProfileStore } from '../store';
import { FollowButton } from './FollowButton';

/** Below it the figures move closer together, so that they stay in one row with the button. */
const NARROW = 400;

/** How many people somebody knows, how far they have come, and the button that follows them. */
export function ProfileFigures({ user }: { user: PublicProfile }) {
  const router = useRouter();
  // A window 399 wide counts as narrow, one of 400 doesn't.
  const isNarrow = useWindowDimensions().width < NARROW;
  const { username, followState, followersCount, followingCount, level, isMe, viewerCanViewContent } = user;

  // The session and the store's actions are read on the press, so the component doesn't subscribe
  // to either. A visitor who isn't signed in goes to the sign-in page and nothing is queued.
  const toggleFollow = () => {
    if (!useAuthStore.getState().isLoggedIn) return router.push(SIGN_IN_PATH);
    const { followUser, unfollowUser } = usePublicProfileStore.getState();
    void (isFollowed(followState) ? unfollowUser(username) : followUser(username));
  };
  // Gives undefined for a closed profile, which makes Figure a plain, disabled number.
  const open = (list: 'followers' | 'following') =>
    viewerCanViewContent
      ? () => router.push({ pathname: `/users/[username]/${list}`, params: { username } })
      : undefined;
  return (
    <View style={styles.row}>
      <View style={[styles.figures, isNarrow && styles.close]}>
        <Figure
          value={followersCount}
          label={followersCount === 1 ? 'Follower' : 'Followers'}
          onPress={open('followers')}
        />
        <Figure value={followingCount} label="Following" onPress={open('following')} />
        {level > 0 && <Figure isLit value={level} label="Level" />}
      </View>
      {!isMe && <FollowButton followState={followState} username={username} onPress={toggleFollow} />}
    </View>
  );
}

interface FigureProps {
  value: number;
  label: string;
  isLit?: boolean;
  onPress?(): void;
}

/**
 * The label for screen readers has the full value, while the visible text goes through counted.
 * Without onPress there is no link role either.
 */
const Figure = ({ value, label, isLit, onPress }: FigureProps) => (
  <Touchable
    role={onPress ? 'link' : undefined}
    aria-label={`${value} ${label}`}
    disabled={!onPress}
    onPress={onPress}
    style={styles.figure}
  >
    <AppText type="figureM" color={isLit ? 'accent' : 'text'}>
      {counted(value)}
    </AppText>
    <AppText type="over" color="muted">
      {label}
    </AppText>
  </Touchable>
);

/**
 * The close style follows figures in the array, so its gap of 10 replaces the wider one.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s, paddingVertical: space.s },
  figures: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: space.xl },
  close: { columnGap: 10 },
  figure: { minHeight: size.touch },
});
