/*
 * Checks what `location` makes of an Android phone that grants only the coarse place, and of one
 * whose location is switched off. Mocked answers stand for the phone, and the tests watch whether
 * the settings are opened or the switch is asked for.
 */
import * as Location from 'expo-location';
import { Linking, PermissionsAndroid } from 'react-native';

import { location } from '.';

const tellsOnlyRoughly = { granted: true, canAskAgain: true, android: { accuracy: 'coarse' } } as never;

test('a phone that tells only roughly where it is does for the weather, and for no run', async () => {
  jest.spyOn(Location, 'getForegroundPermissionsAsync').mockResolvedValue(tellsOnlyRoughly);
  expect(await location.hasPermission('rough')).toBe(true);
  expect(await location.hasPermission('exact')).toBe(false);

  const { ACCESS_FINE_LOCATION: exact } = PermissionsAndroid.PERMISSIONS;
  const ask = jest.spyOn(PermissionsAndroid, 'requestMultiple');
  const openSettings = jest.spyOn(Linking, 'openSettings').mockResolvedValue();
  // 'denied' means that the phone did put the question, so `allow` gives false and leaves the
  // settings closed.
  ask.mockResolvedValueOnce({ [exact!]: 'denied' } as never);
  expect(await location.allow('exact')).toBe(false);
  expect(openSettings).not.toHaveBeenCalled();
  ask.mockResolvedValueOnce({ [exact!]: 'never_ask_again' } as never);
  await location.allow('exact');
  expect(openSettings).toHaveBeenCalled();
});

test('whoever has switched the location off is asked for it before a run counts as one for the front only', async () => {
  // The first answer is false, and those after `switchOn` are true: the result can be true only if
  // `isBackgroundAvailable` asks a second time.
  const isOn = jest.spyOn(Location, 'isBackgroundLocationAvailableAsync').mockResolvedValueOnce(false);
  const switchOn = jest.fn(async () => void isOn.mockResolvedValue(true));
  Object.assign(Location, { enableNetworkProviderAsync: switchOn });
  expect(await location.isBackgroundAvailable()).toBe(true);
  expect(switchOn).toHaveBeenCalled();
});
