/*
 * Checks that the settings button of a refusal reaches Linking.openSettings; the button is taken
 * from the dialog store, so nothing has to be rendered.
 */
import { Linking } from 'react-native';

import { useDialogStore } from './appAlert';
import { tellOfRefusal } from './tellOfRefusal';

test('a phone that no longer asks leads to its settings', () => {
  const openSettings = jest.spyOn(Linking, 'openSettings').mockResolvedValue();
  tellOfRefusal('Camera access needed', 'Allow camera access to scan barcodes.');
  const { buttons } = useDialogStore.getState().config!;
  buttons.find(({ text }) => text === 'Open settings')!.onPress!();
  expect(openSettings).toHaveBeenCalled();
});
