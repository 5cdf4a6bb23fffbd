import { resetInMemoryAccountState, setActiveViewerScope } from '@/core/session/viewer';
import { sentRequests, server } from '@/native/http/fake';
import { keyValueFailure, storedItems } from '@/native/keyValue/fake';
import { shownNotifications } from '@/native/localNotifications/fake';
import { secureStoreFailure, storedSecrets } from '@/native/secureStore/fake';
import { emptyDatabases, sqliteFailure } from '@/native/sqlite/fake';

/** A new device on which `viewerId` has signed in. Call it in `beforeEach`. */
export function startOver(viewerId: number | null = 1): void {
  storedItems.clear();
  storedSecrets.clear();
  shownNotifications.clear();
  for (const failures of [keyValueFailure, secureStoreFailure, sqliteFailure]) {
    for (const name of Object.keys(failures)) delete failures[name as keyof typeof failures];
  }
  emptyDatabases();
  sentRequests.length = 0;
  server.answer = () => ({ status: 404, body: '' });
  resetInMemoryAccountState();
  setActiveViewerScope(viewerId);
}
