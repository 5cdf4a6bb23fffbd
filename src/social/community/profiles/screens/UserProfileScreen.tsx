/*
 * Shows a person's page: a header with figures and a menu, and below it either their workouts and
 * exercises or the reason why these can't be seen. ProfileOf reads the person from the shared
 * profile store, and viewerCanViewContent decides between Tabs and Closed. The selected tab and
 * the short note at the bottom live in ProfileOf, so the header, the tabs and a shared link can
 * all reach them through callbacks.
 */
import { useCallback, useEffect, useRef, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocalSearchParams } from 'expo-router';

import { Segmented } from '@/shell/form/Segmented';
import { goBack } from '@/shell/navigation';
import { Pager, type PagerHandle } from '@/shell/gestures/Pager';
import { shareFromProfile } from '@/shell/shareFromProfile';
import { color, size, space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { CachedAvatar } from '@/shell/widgets/pictures/CachedAvatar';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { IconButton } from '@/shell/widgets/IconButton';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { SearchButton } from '@/shell/widgets/buttons/SearchButton';
import { Toast } from '@/shell/widgets/layers/Toast';
import { ActionsSheet } from '@/shell/widgets/layers/ActionsSheet';

import type { PublicProfile } from '../records';
import { usePublicProfileStore, useShownProfile } from '../store';
import { useSharedLink } from '../useSharedLink';
import { NotLoaded } from '@/shell/widgets/waiting/NotLoaded';
import { ProfileFigures } from '../widgets/ProfileFigures';
import { ProfileSkeleton } from '../widgets/ProfileSkeleton';
import { PublicExercisesTab } from '../widgets/PublicExercisesTab';
import { PublicWorkoutsTab } from '../widgets/PublicWorkoutsTab';

/**
 * The order is that of the pages in the Pager below, since Tabs turns a value into a page number
 * by its place here.
 */
const tabs = [
  { value: 'workouts', label: 'Workouts' },
  { value: 'exercises', label: 'Exercises' },
] as const;
/**
 * Derived from the list, so a tab added there is part of the type at once.
 */
type Tab = (typeof tabs)[number]['value'];

/** Somebody's page: who they are to the viewer, and what they train. */
export function UserProfileScreen() {
  const { username = '' } = useLocalSearchParams<{ username?: string }>();
  // Another user name starts afresh, with the workouts tab, no note and a closed menu.
  return <ProfileOf key={username} username={username} />;
}

function ProfileOf({ username }: { username: string }) {
  const user = useShownProfile(username, (profile) => profile.user);
  const loadUser = usePublicProfileStore((store) => store.loadUser);
  // Serves both the load on showing and the retry button, and stays the same function while the
  // name does.
  const load = useCallback(() => loadUser(username), [loadUser, username]);
  useLoadWhenShown(load);

  const [tab, setTab] = useState<Tab>('workouts');
  // The time serves as the key of the toast, so saying the same text again later mounts a new one
  // instead of leaving the old one to run out.
  const [note, setNote] = useState<{ text: string; saidAt: number } | null>(null);
  const say = useCallback((text: string) => setNote({ text, saidAt: Date.now() }), []);
  // False while the person is unknown, so nothing of the tabs is mounted before the server has
  // allowed it.
  const canView = user?.viewerCanViewContent === true;
  useSharedLink({
    username,
    canView,
    showExercises: useCallback(() => setTab('exercises'), []),
    onGone: useCallback(() => say('This shared exercise is no longer available.'), [say]),
  });

  // Closed stands here when canView is false. A person who is known at that point must be closed
  // to the viewer, which is why user !== null is passed as isPrivate.
  return (
    <View style={styles.screen}>
      <ProfileHeader username={username} user={user} say={say}>
        {user && <ProfileFigures user={user} />}
        {canView && <Segmented<Tab> label="Profile" options={tabs} value={tab} onChange={setTab} />}
      </ProfileHeader>
      {canView ? (
        <Tabs shown={tab} username={username} say={say} />
      ) : (
        <Closed username={username} isPrivate={user !== null} onRetry={load} />
      )}
      {note && <Toast key={note.saidAt} text={note.text} onEnd={() => setNote(null)} />}
    </View>
  );
}

interface ProfileHeaderProps {
  username: string;
  user: PublicProfile | null;
  say(text: string): void;
  children: ReactNode;
}

function ProfileHeader({ username, user, say, children }: ProfileHeaderProps) {
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  // The note depends on what shareFromProfile resolves to; a falsy result is passed over in
  // silence.
  const share = async () => {
    if (await shareFromProfile({ username, text: `Check out ${username}'s profile on Kavel!` })) say('Link copied');
  };
  // The title takes the spelling of the loaded profile, which can differ in capitals from the name
  // in the address.
  return (
    <>
      <ScreenHeader
        title={user ? `@${user.username}` : 'User Profile'}
        onBack={() => goBack('/workouts/live_feed')}
        leading={
          <>
            <SearchButton size={size.headerButton} />
            {user && <CachedAvatar uri={user.avatarUrl} size={36} label={user.username} />}
          </>
        }
        actions={
          <IconButton round icon="dots-horizontal" label="Profile actions" onPress={() => setIsMenuOpen(true)} />
        }
      >
        {children}
      </ScreenHeader>
      {isMenuOpen && (
        <ActionsSheet
          title={`@${username}`}
          onClose={() => setIsMenuOpen(false)}
          actions={[{ label: 'Share Profile', icon: 'share-variant', onPress: () => void share() }]}
        />
      )}
    </>
  );
}

interface TabsProps {
  shown: Tab;
  username: string;
  say(text: string): void;
}

/**
 * Keeps the Pager on the chosen tab. Swiping is turned off, so the page changes through the
 * Segmented control or a shared link, both of which set the tab in ProfileOf.
 */
function Tabs({ shown, username, say }: TabsProps) {
  const pager = useRef<PagerHandle>(null);
  const index = tabs.findIndex(({ value }) => value === shown);
  // initialPage covers the first render; later changes of the tab have to be passed on by hand
  // through the ref.
  useEffect(() => pager.current?.setPage(index), [index]);
  // They load when they are first wanted, and then stay where they were scrolled to.
  const [hasExercises, setHasExercises] = useState(false);
  // Set during rendering, so React renders again before it goes on to the children, and the
  // exercises page exists when the effect above turns to page 1. The check of hasExercises ends
  // the repetition, and as nothing sets it back, the page stays mounted.
  if (shown === 'exercises' && !hasExercises) setHasExercises(true);
  return (
    <Pager ref={pager} initialPage={index} scrollEnabled={false} style={styles.pager}>
      <PublicWorkoutsTab username={username} say={say} />
      {hasExercises && <PublicExercisesTab username={username} />}
    </Pager>
  );
}

interface ClosedProps {
  username: string;
  /**
   * True for a known person whose content is closed, false while nobody is known.
   */
  isPrivate: boolean;
  onRetry(): Promise<void>;
}

/** Stands where the viewer sees nothing of the person: not yet, not at all, or not without being accepted. */
function Closed({ username, isPrivate, onRetry }: ClosedProps) {
  const answer = useShownProfile(username, (profile) => profile.userAnswer);
  const isLoading = useShownProfile(username, (profile) => profile.isLoadingUser);
  // 'none' counts as loading even before the request has begun, so no error flashes up on the
  // first render. After a failure the skeleton returns during a retry, while 'gone' stays on
  // screen when the page is loaded again.
  if (!isPrivate && (answer === 'none' || (answer === 'failed' && isLoading))) return <ProfileSkeleton />;
  return (
    <View style={styles.middle}>
      {isPrivate ? (
        <EmptyState
          isLocked
          icon="lock-outline"
          title="This account is private"
          message="Follow this account to see their workouts, exercises and posts."
        />
      ) : answer === 'gone' ? (
        <EmptyState icon="account-question-outline" title="Profile not found." />
      ) : (
        <NotLoaded what="This profile" onRetry={() => void onRetry()} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  pager: { flex: 1 },
  middle: { flex: 1, justifyContent: 'center', paddingBottom: space.xxxl },
});
