import { createAccountStore } from '../accountStore';
import { cacheKeyForRequest, CACHE_TTL } from '../cache/jsonCache';
import { changeKept, readThrough } from '../cache/readThrough';
import { client, stopOthers } from '../api/client';
import { deleteAt } from '../api/deleteAt';
import { inTurn } from '../inTurn';
import { logFailure } from '../logFailure';
import { prefetchMediaCache } from '../media/mediaCache';
import { forgetMedia } from '../media/upkeep';
import { persist } from '../api/persist';
import { avatarOf, EMPTY_PROFILE, type ProfileAnswer, profileFromAnswer, type ViewerProfile } from './records';

const PATH = '/api/me/';
const AVATAR_PATH = '/api/me/avatar/';

interface ProfileState extends ViewerProfile {
  isLoading: boolean;
}

interface ProfileActions {
  /** Shows the kept profile at once, then the server's. Never rejects. */
  loadMe(): Promise<void>;
  /** Sends the changed fields, in camelCase, and shows what the server made of them. */
  updateProfile(patch: Record<string, unknown>): Promise<void>;
  /** `uri` is the address of a picture on this device. */
  uploadAvatar(uri: string): Promise<void>;
  /** Never rejects; the picture stays when the server refuses. */
  removeAvatar(): Promise<void>;
}

export const useProfileStore = createAccountStore<ProfileState, ProfileActions>(
  { ...EMPTY_PROFILE, isLoading: false },
  ({ get, set, isCurrent }) => {
    let loads = 0;
    /** The newest load whose answer is shown. */
    let shownLoad = 0;
    let writes = 0;
    /** Chosen since the app started. Its address may have been another picture's before. */
    let newPicture: { address: string; shownAs: string } | null = null;

    /** The viewer's picture stands on many screens, so it is on the device before one of them opens. */
    const show = (profile: Partial<ViewerProfile>) => {
      const isNewPicture = newPicture !== null && profile.avatarUrl === newPicture.address;
      set(isNewPicture ? { ...profile, avatarUrl: newPicture!.shownAs } : profile);
      if (isCurrent()) void prefetchMediaCache([profile.avatarUrl], { limit: 1 });
    };

    /** A profile that was asked for before a change was done may lack it, so it is asked for again. */
    const fetchProfile = async (): Promise<ProfileAnswer> => {
      const before = writes;
      const { data } = await client.get<ProfileAnswer>(PATH);
      return before === writes || !isCurrent() ? data : fetchProfile();
    };

    /** Runs one change of the profile on the server. It gives the answer, and what of it is shown. */
    const write = async (failure: string, change: () => Promise<[ProfileAnswer, Partial<ViewerProfile>]>) => {
      const key = cacheKeyForRequest(PATH);
      set({ isLoading: true });
      try {
        const [answer, changed] = await change();
        writes += 1;
        void changeKept<ProfileAnswer>(key, (kept) => ({ ...kept, ...answer }), CACHE_TTL.long);
        show(changed);
      } catch (error) {
        console.error(failure, error);
        throw error;
      } finally {
        set({ isLoading: false });
      }
    };

    return {
      loadMe: async () => {
        const load = ++loads;
        set({ isLoading: true });
        try {
          const { error } = await readThrough({
            key: cacheKeyForRequest(PATH),
            ttlMs: CACHE_TTL.long,
            asksAnyway: true,
            fetcher: fetchProfile,
            onData: (answer, { fromCache }) => {
              // What the store has from the server is never older than what the device keeps.
              if (fromCache ? shownLoad + writes > 0 : load < shownLoad) return;
              if (!fromCache) shownLoad = load;
              show(profileFromAnswer(answer));
            },
          });
          if (error) throw error;
        } catch (error) {
          if (isCurrent()) logFailure('Failed to load profile', error);
        } finally {
          set({ isLoading: false });
        }
      },

      updateProfile: (patch) =>
        write('Failed to update profile', async () => {
          // An answer tells of the whole profile: of two at a time, the late one would undo the other's change.
          const { data } = await inTurn('profile', () => {
            stopOthers(isCurrent);
            return persist(() => client.patch<ProfileAnswer>(PATH, patch));
          });
          // Only the answer to a load is asked for these two.
          return [data, { ...profileFromAnswer({ ...data, followerCount: null }), level: get().level }];
        }),

      uploadAvatar: (uri) =>
        write('Failed to upload avatar', async () => {
          const file = { uri, name: 'avatar.jpg', type: 'image/jpeg' };
          const parts = [{ name: 'avatar', file }];
          const { data } = await persist(() => client.post<ProfileAnswer>(AVATAR_PATH, { parts }));
          const address = avatarOf(data) || null;
          // The server may keep the address for the new picture: what the device has of it goes, and the time makes every
          // view load it anew.
          await forgetMedia([address]);
          const shownAs = address && `${address}${address.includes('?') ? '&' : '?'}t=${Date.now()}`;
          newPicture = address && shownAs ? { address, shownAs } : null;
          return [data, { avatarUrl: shownAs }];
        }),

      removeAvatar: () =>
        write('Failed to remove avatar', async () => {
          await deleteAt(AVATAR_PATH);
          return [{ avatarUrl: null, avatar_url: null }, { avatarUrl: null }];
        }).catch(() => {}),
    };
  },
);
