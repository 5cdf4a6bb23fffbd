/*
 * Lays out people in a growing list and connects each row to the follow actions its parent passes
 * in. The parent owns the people, the names being followed and the paging; this component adds
 * only the way to a profile. A row is busy while its username is among those in following.
 */
import { useCallback, type ReactElement } from 'react';
import { Keyboard } from 'react-native';
import { useFocusEffect, useRouter } from 'expo-router';

import { GrowingList } from '@/shell/lists/GrowingList';

import type { People, PeopleActions } from '../people';
import type { UserSummary } from '../records';
import { PersonRow } from './PersonRow';

export interface PeopleListProps extends People, PeopleActions {
  avatarSize: number;
  isLoadingMore?: boolean;
  hasFailedMore?: boolean;
  onEndReached?(): void;
  /** Stands there while there is nobody. */
  empty: ReactElement;
}

/** People with a button each to follow them. A tap opens somebody's page. */
export function PeopleList(props: PeopleListProps) {
  const { people, following, toggleFollow, takeOverProfile, avatarSize, empty } = props;
  const router = useRouter();
  // Runs on each return to this screen, not only on mounting. Without useCallback the effect would
  // run again after every render.
  useFocusEffect(useCallback(() => takeOverProfile(), [takeOverProfile]));
  const open = useCallback(
    ({ username }: UserSummary) => {
      // The keyboard may be up when a row is tapped, and would otherwise stay over the next page.
      Keyboard.dismiss();
      router.push({ pathname: '/users/[username]', params: { username } });
    },
    [router],
  );
  return (
    <GrowingList
      data={people}
      keyExtractor={({ id, username }) => `${id} ${username}`}
      renderItem={({ item }) => (
        <PersonRow
          person={item}
          avatarSize={avatarSize}
          isBusy={following.includes(item.username)}
          onPress={open}
          onFollow={toggleFollow}
        />
      )}
      onEndReached={props.onEndReached}
      onEndReachedThreshold={0.5}
      isLoadingMore={props.isLoadingMore}
      hasFailedMore={props.hasFailedMore}
      ListEmptyComponent={empty}
    />
  );
}
