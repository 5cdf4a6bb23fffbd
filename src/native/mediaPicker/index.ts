/*
 * Opens the phone's own picker and turns its assets into the app's plain objects. Single picks
 * return the first asset through `toFile`, or null; `pickMedia` maps a whole selection and lets
 * `keepToLength` sort out the videos.
 */
import { launchImageLibraryAsync, requestMediaLibraryPermissionsAsync } from 'expo-image-picker';

import { keepToLength } from './keepToLength';
import { toFile, toMedia } from './toMedia';
import type { PickMedia, PickPhoto, PickVideo, RequestLibraryAccess } from './types';

export const pickVideo = (async ({ editing = false } = {}) => {
  const { assets } = await launchImageLibraryAsync({ mediaTypes: 'videos', allowsEditing: editing, quality: 1 });
  // A cancelled dialog gives null for `assets`, which ends as null here.
  const video = assets?.[0];
  return video?.uri ? toFile(video) : null;
}) satisfies PickVideo;

export const pickPhoto = (async ({ quality, square, whole = false }) => {
  const aspect: [number, number] | undefined = square ? [1, 1] : undefined;
  const { assets } = await launchImageLibraryAsync({ mediaTypes: 'images', allowsEditing: !whole, aspect, quality });
  const photo = assets?.[0];
  return photo?.uri ? toFile(photo) : null;
}) satisfies PickPhoto;

export const requestLibraryAccess = (async () =>
  (await requestMediaLibraryPermissionsAsync()).granted) satisfies RequestLibraryAccess;

export const pickMedia = (async (limits) => {
  // `videoMaxDuration` alone doesn't decide: the lengths are checked again below. After a cancel
  // the empty list passes through and gives an empty pick.
  const { assets } = await launchImageLibraryAsync({
    mediaTypes: ['images', 'videos'],
    allowsMultipleSelection: true,
    orderedSelection: true,
    selectionLimit: limits.count,
    videoMaxDuration: limits.videoSeconds,
    quality: 1,
  });
  return keepToLength((assets ?? []).map(toMedia), limits.videoSeconds);
}) satisfies PickMedia;
