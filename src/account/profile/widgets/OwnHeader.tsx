/*
 * Shows the viewer's picture, name, level and the counts of followers and followed, all from the
 * profile store. The name is worked out once and shared with the avatar, which uses it as its
 * label. Each count is a link to the list it counts.
 */
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { useProfileStore } from '@/core/profile/store';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

import { OwnAvatar } from './OwnAvatar';
import { OwnLevel } from './OwnLevel';

/** Who the viewer is to others. */
export function OwnHeader() {
  const { username, firstName, lastName, followersCount, followingCount } = useProfileStore();
  // First and last name, whichever exist: "Ana" and null give "Ana" with no stray space. With
  // neither it is the username, and before the profile is known an empty string, for which the
  // avatar shows "?".
  const name = [firstName, lastName].filter(Boolean).join(' ') || (username ?? '');
  return (
    <View style={styles.header}>
      <View style={styles.person}>
        <OwnAvatar name={name} />
        <View style={styles.names}>
          <AppText type="title" role="heading" numberOfLines={1}>
            {name}
          </AppText>
          {username && <AppText color="soft" numberOfLines={1}>{`@${username}`}</AppText>}
        </View>
      </View>
      <OwnLevel />
      <View style={styles.counts}>
        <Count count={followersCount} label={followersCount === 1 ? 'Follower' : 'Followers'} list="followers" />
        <AppText color="muted">·</AppText>
        <Count count={followingCount} label="Following" list="following" />
      </View>
    </View>
  );
}

/**
 * Until the username is known, a dash stands for the number, as a 0 would claim that there is
 * nobody.
 */
function Count({ count, label, list }: { count: number; label: string; list: 'followers' | 'following' }) {
  const router = useRouter();
  const username = useProfileStore((profile) => profile.username);
  const open = () => {
    // The list's address needs the username, so a press before it is known does nothing.
    if (username) router.push({ pathname: `/users/[username]/${list}`, params: { username } });
  };
  return (
    <Touchable role="link" reach={space.m} onPress={open}>
      <AppText color="soft">
        <AppText style={styles.count}>{username === null ? '—' : count}</AppText>
        {` ${label}`}
      </AppText>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  header: { gap: space.l },
  person: { flexDirection: 'row', alignItems: 'center', gap: space.l },
  names: { flex: 1 },
  counts: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  count: { fontWeight: '700' },
});
