import notifee from 'react-native-notify-kit';

import { runNotification } from '.';

const { default: validate } = jest.requireActual('react-native-notify-kit/dist/validators/validateNotification');

/** How Java makes a number of a text. */
const numberOf = (text: string) => text.split('').reduce((sum, letter) => (31 * sum + letter.charCodeAt(0)) | 0, 0);

const show = (...shown: object[]) => jest.spyOn(notifee, 'getDisplayedNotifications').mockResolvedValue(shown as never);
const display = jest.spyOn(notifee, 'displayNotification');
const ofService = { notification: { android: { channelId: 'app.kavel.client:trenix-live-run-location' } } };
const update = () => runNotification!.update('Run in progress', '2.41 km\nNow: Easy', 843, true);

test.each([481_756, 481_757, 999_999])('takes the place of the location service’s notification %s', async (number) => {
  show({ id: '1', notification: { android: { channelId: 'social' } } }, { ...ofService, id: String(number) });
  expect(await update()).toBe(true);
  const shown = validate(display.mock.lastCall![0]);
  expect(numberOf(shown.id)).toBe(number);
  expect(shown.android).toMatchObject({ channelId: ofService.notification.android.channelId, showChronometer: true });
  // From then on the phone knows it by our name.
  show({ ...ofService, id: shown.id });
  await update();
  expect(display.mock.lastCall![0].id).toBe(shown.id);
});

test('shows nothing once the service has ended', async () => {
  show();
  display.mockClear();
  expect(await update()).toBe(false);
  expect(display).not.toHaveBeenCalled();
});
