/*
 * Shows the viewer's picture and lets them change or remove it from a sheet. A new photo is
 * picked, prepared as a square and uploaded; one that comes back through `useLostPick` joins the
 * same path after the picking. The work goes through `run`, whose `isBusy` locks the picture and
 * turns the camera into a spinner. The picked file is released once it is uploaded or given up,
 * and kept while a retry is still on offer.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { isEndedBySession } from '@/core/api/client';
import { useProfileStore } from '@/core/profile/store';
import { pickPhoto } from '@/native/mediaPicker';
import { forgetPicked } from '@/native/mediaPicker/forgetPicked';
import { preparePhoto } from '@/native/mediaPicker/preparePhoto';
import type { PickedFile } from '@/native/mediaPicker/types';
import { appAlert } from '@/shell/dialog/appAlert';
import { pickFor, useLostPick } from '@/shell/lostPick';
import { color, radius, size, space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { CachedAvatar } from '@/shell/widgets/pictures/CachedAvatar';
import { Icon, type IconName } from '@/shell/widgets/Icon';
import { Sheet } from '@/shell/widgets/layers/Sheet';
import { Spinner } from '@/shell/widgets/Spinner';
import { Touchable } from '@/shell/widgets/Touchable';

const DIAMETER = 80;
/** The sheet has gone before the phone shows its photos. */
const SHEET_GONE_MS = 120;
/**
 * Given to both `pickFor` and `useLostPick`: the two must agree, or a photo returned late would
 * not find its way here.
 */
const PLACE = 'avatar';

/** The viewer's picture, which they change here. */
export function OwnAvatar({ name }: { name: string }) {
  const { avatarUrl, uploadAvatar, removeAvatar } = useProfileStore();
  const [isOpen, setIsOpen] = useState(false);
  const { isBusy, run } = useWork({ alert: 'Error' });

  // Takes a photo that is already prepared, so trying again repeats the upload and neither the
  // picking nor the preparing.
  const upload = async (photo: Pick<PickedFile, 'uri'>) => {
    try {
      await uploadAvatar(photo.uri);
      // Not before the upload has succeeded, because a retry needs the file.
      forgetPicked(photo);
    } catch (error) {
      // When the session has ended, trying again would be of no use, so the error goes on to `run`
      // instead of the dialog.
      if (isEndedBySession(error)) throw error;
      // The failure ends here and `upload` resolves, so the current `run` finishes while the
      // dialog is open. "Try again" therefore starts a `run` of its own.
      appAlert('Error', 'Failed to update photo.', [
        { text: 'Cancel', style: 'cancel', onPress: () => forgetPicked(photo) },
        { text: 'Try again', onPress: () => void run(() => upload(photo)) },
      ]);
    }
  };
  // A failure to prepare the photo lies outside the `try` of `upload`: it goes to `run` and offers
  // no retry.
  const prepareAndUpload = async (picked: PickedFile) => upload(await preparePhoto(picked, { square: true }));
  useLostPick(PLACE, ([photo]) => void run(() => prepareAndUpload(photo!)));
  // The sheet is closed first and given time to go, then the picker opens. Whoever leaves the
  // picker without a photo ends the work with no message.
  const handleChangePhoto = async () => {
    setIsOpen(false);
    await new Promise((resolve) => setTimeout(resolve, SHEET_GONE_MS));
    await run(async () => {
      const photo = await pickFor(PLACE, () => pickPhoto({ square: true, quality: 0.5 }));
      if (photo) await prepareAndUpload(photo);
    }, 'Failed to update photo.');
  };
  const handleRemovePhoto = () => {
    setIsOpen(false);
    void run(async () => {
      await removeAvatar();
      // `removeAvatar` can return with the picture still there, so the outcome is checked. It is
      // read from the store because `avatarUrl` in this closure is the value of an earlier render.
      if (useProfileStore.getState().avatarUrl) throw new Error('Failed to remove photo.');
    });
  };

  return (
    <>
      <Touchable role="button" aria-label="Change profile photo" disabled={isBusy} onPress={() => setIsOpen(true)}>
        <CachedAvatar uri={avatarUrl} size={DIAMETER} label={name || '?'} />
        <View style={styles.badge}>
          {isBusy ? <Spinner size={size.iconSmall} /> : <Icon name="camera" size={size.iconSmall} color="soft" />}
        </View>
      </Touchable>
      {isOpen && (
        <Sheet title="Profile photo" onClose={() => setIsOpen(false)}>
          <Option
            icon="image-outline"
            title={avatarUrl ? 'Change photo' : 'Add photo'}
            description="Choose a new profile picture"
            onPress={() => void handleChangePhoto()}
          />
          {avatarUrl && (
            <Option
              isDestructive
              icon="trash-can-outline"
              title="Remove photo"
              description="Go back to your initials avatar"
              onPress={handleRemovePhoto}
            />
          )}
          <View style={styles.cancel}>
            <Button kind="quiet" size="large" stretch label="Cancel" onPress={() => setIsOpen(false)} />
          </View>
        </Sheet>
      )}
    </>
  );
}

interface OptionProps {
  icon: IconName;
  title: string;
  description: string;
  isDestructive?: boolean;
  onPress(): void;
}

/**
 * The label for screen readers is the title alone, without the description.
 */
const Option = ({ icon, title, description, isDestructive, onPress }: OptionProps) => (
  <Touchable role="button" aria-label={title} onPress={onPress} style={styles.option}>
    <Icon name={icon} color={isDestructive ? 'bad' : 'soft'} />
    <View style={styles.texts}>
      <AppText type="bodyStrong" color={isDestructive ? 'bad' : 'text'}>
        {title}
      </AppText>
      <AppText type="small" color="muted">
        {description}
      </AppText>
    </View>
  </Touchable>
);

/**
 * The badge overlaps the picture's lower right edge by 2, and its border in the screen's ground
 * colour looks like a gap between them.
 */
const styles = StyleSheet.create({
  badge: {
    position: 'absolute',
    right: -2,
    bottom: -2,
    width: 30,
    height: 30,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: color.ground,
    borderRadius: radius.pill,
    backgroundColor: color.control,
  },
  option: { flexDirection: 'row', alignItems: 'center', gap: space.l, minHeight: 60 },
  texts: { flex: 1 },
  cancel: { marginTop: space.l },
});
