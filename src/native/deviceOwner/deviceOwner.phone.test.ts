import { requireOptionalNativeModule } from 'expo';
import { Platform } from 'react-native';

import { deviceOwner } from '.';

jest.mock('expo', () => {
  const phone = { getEnrolledLevelAsync: async () => 3, authenticateAsync: jest.fn(async () => ({ success: true })) };
  return { requireOptionalNativeModule: () => phone };
});

// Android ends an app that asks for the stronger kind and the device's code together where it doesn't know both.
test.each([
  [28, 'weak'],
  [29, 'weak'],
  [30, 'strong'],
  [36, 'strong'],
])('on Android with API %i it asks for what that version knows', async (version, biometricsSecurityLevel) => {
  jest.spyOn(Platform, 'Version', 'get').mockReturnValue(version);
  const prompt = { title: '', subtitle: '', description: '', cancelLabel: '', fallbackLabel: '' };
  expect(await deviceOwner.confirm(prompt, jest.fn())).toBe('confirmed');
  const { authenticateAsync } = requireOptionalNativeModule('')!;
  expect(authenticateAsync).toHaveBeenLastCalledWith(expect.objectContaining({ biometricsSecurityLevel }));
});
