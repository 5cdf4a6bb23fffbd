import 'expo-router/entry';

import { useAuthStore } from '@/core/session/store';

// Part of the first file, so that the router needn't wait for it.
import './src/routes/_layout';

// The session is looked up while the first screen gets ready.
void useAuthStore.getState().checkAuth();
