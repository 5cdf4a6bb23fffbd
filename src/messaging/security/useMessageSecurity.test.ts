/*
 * Tests useMessageSecurity against a mocked coordinator, for rotation, setup, unlocking and the
 * trust in an unknown vault. Each test opens the hook as a screen would, acts on it, and checks
 * both the state it gives and the calls that reached the coordinator. The answers set before
 * opening feed the first load, so a test that needs another vault state sets it first.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { useEffect as mockUseEffect } from 'react';

import { ApiRequestError } from '@/core/api/apiRequest';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { startOver } from '@/testing/startOver';

import type { MessageDevice, RecoveryStatus } from './store';
import { useMessageSecurity } from './useMessageSecurity';

// Runs the focus effect as an ordinary effect, on mounting and whenever the callback changes, so
// no navigator is needed. Jest lifts this call above the imports and lets its factory use outer
// variables only if their names begin with "mock", hence the renamed import.
jest.mock('expo-router', () => ({ useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]) }));
jest.mock('@/e2ee/coordinator', () => ({
  messageE2eeCoordinator: {
    listRegisteredMessageDevices: jest.fn(),
    getMessageRecoveryStatus: jest.fn(),
    confirmMessageRecoveryCodeSaved: jest.fn(),
    confirmMessageRecoveryReanchor: jest.fn(),
    resetRecoveryAndRetireDevice: jest.fn(),
    setupMessageRecovery: jest.fn(),
    unlockMessageRecovery: jest.fn(),
  },
}));

const PASSWORD = 'finch quarry tumble oboe';
const e2ee = jest.mocked(messageE2eeCoordinator);
/**
 * Fills in only the fields that matter here, and the cast hides the rest. A test passes just what
 * differs from an unlocked vault with no code waiting.
 */
const status = (change: Partial<RecoveryStatus> = {}) =>
  ({ state: 'unlocked', pendingRecoveryCode: '', ...change }) as RecoveryStatus;
const other = { deviceId: 'b', active: true, retiredReason: '' } as MessageDevice;

beforeEach(() => {
  // This also drops the answers given to the mocks, so the defaults have to be set after it. The
  // focus effect above is a plain function and stays as it is.
  jest.resetAllMocks();
  startOver(1);
  e2ee.listRegisteredMessageDevices.mockResolvedValue([other]);
  e2ee.getMessageRecoveryStatus.mockResolvedValue(status());
});

async function open() {
  const { result, unmount } = renderHook(() => useMessageSecurity(1));
  // Lets the load that begins on mounting settle before the test goes on.
  await act(async () => {});
  // The result object is handed out, not its current value, so each read of `current` sees the
  // latest render.
  return { security: result, leave: unmount };
}

test('the code of a rotation outlives its screen, also one that ends after it, until it is saved', async () => {
  const { security, leave } = await open();
  let answer: (removal: object) => void = () => {};
  // The promise runs its callback at once, so `answer` holds the resolver from here on and the
  // test decides when the removal ends.
  e2ee.resetRecoveryAndRetireDevice.mockReturnValue(new Promise((resolve) => (answer = resolve as typeof answer)));
  act(() => security.current.beginRemoval(other));
  // Two presses before anything can render again. The calls compared below must still show a
  // single rotation.
  act(() => {
    void security.current.saveNewPassword(PASSWORD);
    void security.current.saveNewPassword(PASSWORD);
  });
  await waitFor(() => expect(e2ee.resetRecoveryAndRetireDevice).toHaveBeenCalled(), { timeout: 5000 });
  // The screen goes before the rotation has its answer, so the result has to be kept somewhere
  // that outlives the hook.
  leave();
  // The load on reopening now reports the same code, but not whose password counts. That is known
  // only from the rotation's answer, and the store must not lose it when the codes are equal.
  e2ee.getMessageRecoveryStatus.mockResolvedValue(status({ pendingRecoveryCode: 'ROTATED' }));
  answer({ recoveryCode: 'ROTATED', keepsEarlierPassword: true });

  const { security: again } = await open();
  expect(e2ee.resetRecoveryAndRetireDevice.mock.calls).toEqual([[1, 'b', PASSWORD]]);
  expect(again.current).toMatchObject({ recoveryCode: 'ROTATED', keepsEarlierPassword: true });
  // The waiting code is gone from the status before saving is confirmed; otherwise the load that
  // follows would bring it back.
  e2ee.getMessageRecoveryStatus.mockResolvedValue(status());
  await act(() => again.current.confirmCodeSaved());
  expect(e2ee.confirmMessageRecoveryCodeSaved).toHaveBeenCalledTimes(1);
  expect(again.current.recoveryCode).toBe('');
});

test('a setup that waits with a lost password is finished with another one on the second press', async () => {
  const { security } = await open();
  act(() => security.current.begin({ kind: 'setup' }));
  // The code on the error is what sets this failure apart from others and makes the next press
  // replace the password.
  const waits = Object.assign(new Error('Already waiting'), { code: 'message_recovery_setup_password_changed' });
  e2ee.setupMessageRecovery.mockRejectedValue(waits);
  await act(() => security.current.saveNewPassword(PASSWORD));
  expect(security.current).toMatchObject({ error: 'Already waiting', replacesPassword: true });
  await act(() => security.current.saveNewPassword(PASSWORD));
  // The options are the fourth argument. The first press must not replace the waiting password,
  // the second must.
  const asked = e2ee.setupMessageRecovery.mock.calls.map(([, , , options]) => options?.replacesPassword);
  expect(asked).toEqual([false, true]);
  // Clearing the error takes the consent to replace back as well. The sheet does this on each
  // edit, so consent doesn't carry over to other input.
  act(() => security.current.clearError());
  expect(security.current.replacesPassword).toBe(false);
});

test('a lost answer costs no second press', async () => {
  const { security } = await open();
  act(() => security.current.begin({ kind: 'setup' }));
  // The single rejection is used up first, and the next call gets the lasting answer below. One
  // press must therefore get past the network error and end with the code.
  e2ee.setupMessageRecovery.mockRejectedValueOnce(new ApiRequestError('Network Error'));
  e2ee.setupMessageRecovery.mockResolvedValue({ outcome: 'recovery_code', recoveryCode: 'NEW', fingerprint: '' });
  e2ee.getMessageRecoveryStatus.mockResolvedValue(status({ pendingRecoveryCode: 'NEW' }));
  await act(() => security.current.saveNewPassword(PASSWORD));
  expect(security.current).toMatchObject({ error: '', task: null, recoveryCode: 'NEW' });
});

test('who has no vault yet is led to one before a device can be removed', async () => {
  e2ee.getMessageRecoveryStatus.mockResolvedValue(status({ state: 'setup_required' }));
  const { security } = await open();
  act(() => security.current.beginRemoval(other));
  // The removal asked for gives way to the setup task, and the error says why.
  expect(security.current.task).toEqual({ kind: 'setup' });
  expect(security.current.error).toMatch(/^Set up encrypted recovery before removing another device/);
});

test('a device is removed only by who can open the vault', async () => {
  e2ee.getMessageRecoveryStatus.mockResolvedValue(status({ state: 'locked' }));
  const { security } = await open();
  act(() => security.current.beginRemoval(other));
  expect(security.current.task).toEqual({ kind: 'unlock' });
  expect(security.current.error).toMatch(/^Unlock encrypted recovery before removing another device/);

  e2ee.unlockMessageRecovery.mockRejectedValueOnce(new Error('Recovery password is incorrect.'));
  await act(() => security.current.unlock('guessed', false));
  // A wrong password leaves the unlock task in place, so the sheet stays open, and the new error
  // takes the place of the hint.
  expect(security.current).toMatchObject({ task: { kind: 'unlock' }, error: 'Recovery password is incorrect.' });
});

test('a vault that this device does not know is taken up only once the user trusts it', async () => {
  const { security } = await open();
  act(() => security.current.begin({ kind: 'unlock' }));
  e2ee.unlockMessageRecovery.mockResolvedValue({ fingerprint: 'F1', reanchorRequired: true });
  await act(() => security.current.unlock('A1', true));
  // The true in the call above means that the secret is a recovery code, which becomes this kind.
  expect(e2ee.unlockMessageRecovery).toHaveBeenCalledWith(1, 'recovery_code_v1', 'A1');
  expect(security.current).toMatchObject({ task: null, reanchorFingerprint: 'F1' });
  // One call is the load on opening. Unlocking alone must not load again while the fingerprint is
  // not yet trusted.
  expect(e2ee.getMessageRecoveryStatus).toHaveBeenCalledTimes(1);

  // Only the first confirmation fails. The fingerprint has to stay so that the user can try again,
  // and the second attempt succeeds because the bare mock returns without an error.
  e2ee.confirmMessageRecoveryReanchor.mockRejectedValueOnce(new Error('The vault changed.'));
  await act(() => security.current.confirmReanchor());
  expect(security.current).toMatchObject({ reanchorFingerprint: 'F1', error: 'The vault changed.' });
  await act(() => security.current.confirmReanchor());
  expect(security.current.reanchorFingerprint).toBe('');
  // The second load comes only after the confirmation went through.
  expect(e2ee.getMessageRecoveryStatus).toHaveBeenCalledTimes(2);
});
