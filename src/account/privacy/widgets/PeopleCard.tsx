/*
 * Shows a titled card of people, and one row for a person with a link to their profile and room
 * for buttons. The card picks one of four looks from `rows` and `isLoading`: the rows, a line
 * saying there is nobody, a placeholder, or an offer to try again. It holds no state: whoever uses
 * it builds the rows, usually from `PersonRow`, and does the loading. The placeholder and the row
 * share their avatar size and styles, so that little moves when the answer comes.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { CachedAvatar } from '@/shell/widgets/pictures/CachedAvatar';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';
import { Spinner } from '@/shell/widgets/Spinner';
import { Touchable } from '@/shell/widgets/Touchable';

import { SettingsCard } from '../../widgets/SettingsCard';
import type { PrivacyPerson } from '../records';

const AVATAR = 44;

/**
 * `isLoading` matters just while `rows` is null; rows that are there stay visible during a reload.
 * They are rendered as an array, so each needs a key.
 */
interface PeopleCardProps {
  title: string;
  /** Null while nobody has answered. */
  rows: ReactNode[] | null;
  isLoading: boolean;
  /** Stands there when the answer says that there is nobody. */
  none: string;
  onRetry(): void;
}

/**
 * Null and empty differ: `[]` shows `none`, whereas null shows the placeholder or, once loading
 * has ended, the retry. The length is compared with 0 because a bare `rows.length &&` would render
 * the number 0.
 */
export const PeopleCard = ({ title, rows, isLoading, none, onRetry }: PeopleCardProps) => (
  <SettingsCard title={title}>
    {rows && rows.length > 0 && rows}
    {rows?.length === 0 && (
      <AppText color="muted" style={styles.none}>
        {none}
      </AppText>
    )}
    {!rows && (isLoading ? <Loading /> : <OutOfReach onRetry={onRetry} />)}
  </SettingsCard>
);

const Loading = () => (
  <SkeletonPulse style={styles.row}>
    <View role="progressbar" aria-label="Loading people" style={styles.person}>
      <SkeletonBlock width={AVATAR} height={AVATAR} radius={radius.pill} />
      <View style={styles.loadingTexts}>
        <SkeletonBlock width="60%" height={14} />
        <SkeletonBlock width="40%" height={11} />
      </View>
    </View>
  </SkeletonPulse>
);

/**
 * Reached with null rows and no load under way, thus after a failure with nothing to show from
 * before.
 */
const OutOfReach = ({ onRetry }: { onRetry(): void }) => (
  <View style={styles.row}>
    <AppText color="soft" style={styles.texts}>
      This list can't be loaded.
    </AppText>
    <Button size="small" kind="quiet" label="Try again" onPress={onRetry} />
  </View>
);

interface PersonRowProps {
  person: PrivacyPerson;
  /** The server is being told of the decision. */
  isBusy: boolean;
  /** The buttons. */
  children: ReactNode;
}

/**
 * An empty display name falls back to the username, which then stands in both lines. While busy,
 * the spinner takes the place of the buttons, so no second decision can be pressed.
 */
export function PersonRow({ person, isBusy, children }: PersonRowProps) {
  const router = useRouter();
  const { username, displayName, avatarUrl } = person;
  return (
    <View style={styles.row}>
      <Touchable
        role="link"
        onPress={() => router.push({ pathname: '/users/[username]', params: { username } })}
        style={styles.person}
      >
        <CachedAvatar uri={avatarUrl} size={AVATAR} label={username} />
        <View style={styles.texts}>
          <AppText type="bodyStrong" numberOfLines={1}>
            {displayName || username}
          </AppText>
          <AppText type="caption" color="muted" numberOfLines={1}>
            {`@${username}`}
          </AppText>
        </View>
      </Touchable>
      <View style={styles.actions}>{isBusy ? <Spinner /> : children}</View>
    </View>
  );
}

/**
 * The name asks for 180 at least: when that, the gap and the buttons exceed the row's width, the
 * buttons wrap, and `marginLeft: 'auto'` keeps them at the right edge. The 44 of `actions` keeps
 * the height when a spinner replaces them.
 */
const styles = StyleSheet.create({
  none: { paddingVertical: space.m },
  // On a narrow phone the buttons go below the name.
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.s, paddingVertical: space.s },
  person: { flexGrow: 1, flexShrink: 1, flexBasis: 180, flexDirection: 'row', alignItems: 'center', gap: space.m },
  texts: { flex: 1 },
  loadingTexts: { flex: 1, gap: space.s },
  actions: { flexDirection: 'row', alignItems: 'center', gap: space.s, minHeight: 44, marginLeft: 'auto' },
});
