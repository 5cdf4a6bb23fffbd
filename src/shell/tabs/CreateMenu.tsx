import { useEffect, useMemo } from 'react';
import { router, usePathname } from 'expo-router';

import { useNavPrefsStore } from '@/core/navPrefs/store';
import { useProfileStore } from '@/core/profile/store';
import { useAuthStore } from '@/core/session/store';

import { createActions } from '../registry';
import { ensureAndroidNavigationBarVisible } from '../root/systemNavigationBar';
import { CreateSheet } from './CreateSheet';
import { orderedCreateActions, type CreateAction } from './createActions';

/** The sheet is gone before the next screen comes. */
const LEAVE_MS = 80;

/** The Create sheet with what its choices do. Mounted only while it is open. */
export function CreateMenu({ onClose }: { onClose(): void }) {
  const primarySport = useProfileStore((store) => store.primarySport);
  const nutritionTracking = useProfileStore((store) => store.nutritionTracking);
  const notesMissing = useNavPrefsStore((store) => !store.tabs.includes('notes'));
  const registered = createActions.useAll();
  // With its group: some paths also lead to a screen that lies over the sections.
  const currentPath = `/(tabs)${usePathname()}`;

  const actions = useMemo(
    () =>
      orderedCreateActions(primarySport, nutritionTracking, notesMissing).filter(
        ({ key, path }) => path !== undefined || registered.some((action) => action.key === key),
      ),
    [primarySport, nutritionTracking, notesMissing, registered],
  );

  useEffect(() => ensureAndroidNavigationBarVisible, []);

  const choose = ({ key, path, params }: CreateAction) => {
    onClose();
    if (path === undefined) {
      if (!useAuthStore.getState().isLoggedIn) router.push('/auth/login');
      else registered.find((action) => action.key === key)?.run(currentPath);
      return;
    }
    // The time makes a screen that shows already treat this as a new request.
    const asked = params && { ...params, t: String(Date.now()) };
    setTimeout(() => router.push({ pathname: path, params: asked }), LEAVE_MS);
  };

  return <CreateSheet actions={actions} onChoose={choose} onClose={onClose} />;
}
