import { useAuthStore } from '@/core/session/store';

// The session is looked up while the first screen gets ready.
void useAuthStore.getState().checkAuth();
