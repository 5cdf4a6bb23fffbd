/*
 * Connects encrypted messaging to the session when the module is loaded. It registers the device
 * operations and the removal of opened media, and adds a start task that follows the auth store
 * and resumes the stored device whenever another user id is signed in.
 */
import { numericViewerId } from '@/core/session/accessToken';
import { registerMessagingDevice } from '@/core/session/messagingDevice';
import { useAuthStore } from '@/core/session/store';
import { registerViewerCache } from '@/core/session/viewerCaches';
import { files } from '@/native/files';
import { startTasks } from '@/shell/registry';

import { messageE2eeCoordinator } from './coordinator';
import { resumeStoredMessageDevice, suspendStoredMessageDevice } from './device/storedDevice';
import { MEDIA_FOLDER } from './messages/mediaFolder';

const { logoutMessageE2eeUser, retireCurrentMessageDevice } = messageE2eeCoordinator;

registerMessagingDevice({
  resumeStoredMessageDevice,
  suspendStoredMessageDevice,
  retireCurrentMessageDevice,
  logoutMessageE2eeUser,
});

// Photos and voice notes lie open there, to be shown. Whoever signs in again fetches them anew.
registerViewerCache(() => files.delete(MEDIA_FOLDER));

/** A sign-out has put the device to sleep. */
startTasks.add(() => {
  let awakeFor: number | null = null;
  const wake = () => {
    const { isLoggedIn, hasChecked, accessToken } = useAuthStore.getState();
    const userId = isLoggedIn && hasChecked ? numericViewerId(accessToken) : null;
    // The store also reports changes that leave the user the same, such as a new access token.
    if (userId === awakeFor) return;
    // Set before the resume has succeeded: a failed one is only logged, and isn't tried again
    // until the user id changes.
    awakeFor = userId;
    if (userId === null) return;
    resumeStoredMessageDevice(userId).catch((error: unknown) =>
      console.warn('[messages] Lightweight device resume failed.', error),
    );
  };
  // Covers a session that is there already, for which no store change may follow.
  wake();
  return useAuthStore.subscribe(wake);
});
