// First of all: it may correct the address before the router reads it.
import '@/native/addressGroup';

import { CACHE_FILE } from '@/core/cache/jsonCache';
import { OUTBOX_FILE } from '@/core/queue/storage';
import { useAuthStore } from '@/core/session/store';
import { sqlite } from '@/native/sqlite';

import { firstScreenDrawn } from '../firstScreen';
import { askFirst } from './askFirst';

// The build puts this, and what it imports, into a file of its own: it runs while the rest of the app is still on its
// way. So nothing here may need a screen.

// Before anything asks for it: half a megabyte would share the line with the first screen.
for (const file of [CACHE_FILE, OUTBOX_FILE]) sqlite.openEmptyAfter(file, firstScreenDrawn);
void useAuthStore.getState().checkAuth();
void askFirst(location.pathname + location.search);
