/*
 * Runs the recovery gate's hook against a mocked coordinator, whose status answers decide which
 * phase it shows. A test sets an answer, mounts the hook through `open`, and then has it ask again
 * through `mockShow` or `mockRefuse`, as a shown screen or a refused device would. What a gate has
 * let past outlives its hook, in an in-memory store and in device storage, so tests that mount a
 * second hook depend on what the first one left behind. An answer has to be set before the step
 * that asks for it.
 */
import { act, cleanup, renderHook } from '@testing-library/react';
import { useEffect as mockUseEffect } from 'react';

import { ApiRequestError } from '@/core/api/apiRequest';
import { client } from '@/core/api/client';
import { resetInMemoryAccountState } from '@/core/session/viewer';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { MessageE2eeError } from '@/e2ee/runtime/errors';
import { server } from '@/native/http/fake';
import { json, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useMessageRecoveryAccess } from './useMessageRecoveryAccess';

/**
 * Holds the hook's latest `load`, so that a test can play the screen being shown again. Jest lifts
 * `jest.mock` above the imports and lets its factory use outer variables only if their names start
 * with "mock", hence these names and the renamed `useEffect`.
 */
let mockShow: () => void;
let mockRefuse: () => void;
jest.mock('@/shell/useLoadWhenShown', () => ({
  useLoadWhenShown(load: () => void) {
    mockShow = load;
    // Loading on mount matters for a gate that begins open from the store: it skips the first
    // check, so this call is what asks the server. A gate that begins in "checking" ignores the
    // call, because `lookAgain` returns early in that phase.
    mockUseEffect(() => void load(), [load]);
  },
}));
jest.mock('@/e2ee/coordinator', () => ({
  messageE2eeCoordinator: {
    getMessageRecoveryStatus: jest.fn(),
    hasOpenMessageRecovery: jest.fn(),
    // A plain function rather than a `jest.fn`, so `resetAllMocks` leaves it working. The hook
    // needs the function that it returns as the cleanup of its effect.
    onDeviceRefused: (tell: () => void) => {
      mockRefuse = tell;
      return () => {};
    },
    setupMessageRecovery: jest.fn(),
    unlockMessageRecovery: jest.fn(),
  },
}));

const e2ee = jest.mocked(messageE2eeCoordinator);
type Status = Awaited<ReturnType<typeof e2ee.getMessageRecoveryStatus>>;
/**
 * A locked vault with nothing pending, unless the test says otherwise: `status({})` leads to the
 * phase "locked".
 */
const status = (change: Partial<Status>) =>
  ({ state: 'locked', pendingRecoveryCode: '', pendingDeviceApproval: false, ...change }) as Status;

beforeEach(() => {
  jest.resetAllMocks();
  startOver(1);
  // The reset has also removed the mock's answer. Without a promise here, the `.catch` in
  // `wasOpenHere` would throw on undefined.
  e2ee.hasOpenMessageRecovery.mockResolvedValue(false);
});

async function open(userId: number | null = 1) {
  const { result, rerender } = renderHook((id: number | null) => useMessageRecoveryAccess(id, true), {
    initialProps: userId,
  });
  await act(settle);
  // `become` doesn't wait for answers, so a test can see what the next account is shown before the
  // server has said anything about it.
  return { gate: result, become: (id: number | null) => act(() => rerender(id)) };
}

test('a device that waits for its approval has no way around, and goes on once another one has given it', async () => {
  e2ee.getMessageRecoveryStatus.mockResolvedValue(status({ pendingDeviceApproval: true }));
  const { gate } = await open();
  // Does nothing here: the hook lets nobody continue while `pendingDeviceApproval` is true.
  act(() => gate.current.continueWithoutRecovery());
  expect(gate.current).toMatchObject({ phase: 'locked', pendingDeviceApproval: true });

  e2ee.getMessageRecoveryStatus.mockResolvedValue(status({ state: 'unlocked' }));
  await act(async () => mockShow());
  expect(gate.current.phase).toBe('ready');
});

test('a failed check keeps messages closed, and one of a former account says nothing about the next', async () => {
  e2ee.getMessageRecoveryStatus.mockRejectedValueOnce(new Error('Broken'));
  const { gate, become } = await open();
  // A failed check brings no `pendingDeviceApproval`, so the true of the unchecked state remains
  // and blocks this way past the error.
  act(() => gate.current.continueWithoutRecovery());
  expect(gate.current).toMatchObject({ phase: 'error', error: 'Broken' });

  let answerFirst!: (found: Status) => void;
  // Held back until the account has changed, so that the answer to this refresh comes too late.
  e2ee.getMessageRecoveryStatus.mockReturnValueOnce(new Promise((resolve) => (answerFirst = resolve)));
  act(() => void gate.current.refresh());
  e2ee.getMessageRecoveryStatus.mockResolvedValue(status({ state: 'setup_required' }));
  become(2);
  expect(gate.current.phase).toBe('checking');
  await act(settle);
  // `update` compares the visit it was made for with the present one. This answer belongs to the
  // visit of user 1, so its code never reaches user 2.
  await act(async () => answerFirst(status({ pendingRecoveryCode: 'SECRET' })));
  expect(gate.current).toMatchObject({ phase: 'setup', recoveryCode: '' });

  // With nobody signed in there is nothing to guard, and `begin` opens the gate without a check.
  become(null);
  expect(gate.current.phase).toBe('ready');
});

test('a vault made elsewhere meanwhile is to be unlocked, and an unknown one to be confirmed', async () => {
  e2ee.getMessageRecoveryStatus.mockResolvedValueOnce(status({ state: 'setup_required' }));
  const { gate } = await open();
  // Any outcome but "recovery_code" makes `setup` refresh, so the phase comes from the next
  // status, which is "locked".
  e2ee.setupMessageRecovery.mockResolvedValue({ outcome: 'existing_vault', fingerprint: 'AAAAA' });
  e2ee.getMessageRecoveryStatus.mockResolvedValue(status({}));
  await act(() => gate.current.setup('password'));
  expect(gate.current.phase).toBe('locked');

  e2ee.unlockMessageRecovery.mockRejectedValueOnce(new Error('Wrong'));
  await act(() => gate.current.unlock('strong_passphrase_v1', 'guess'));
  // A failed attempt changes the error and sets the stage back, but leaves the phase, so the
  // person can try again at the same prompt.
  expect(gate.current).toMatchObject({ phase: 'locked', error: 'Wrong', operationStage: 'idle' });
  e2ee.unlockMessageRecovery.mockResolvedValue({ fingerprint: 'BBBBB', reanchorRequired: true });
  await act(() => gate.current.unlock('strong_passphrase_v1', 'password'));
  // The right password alone doesn't open messages here: with `reanchorRequired` the fingerprint
  // has to be confirmed first.
  expect(gate.current).toMatchObject({ phase: 'reanchor_confirm', reanchorFingerprint: 'BBBBB', error: '' });
});

test('who has lost the password of a setup that was broken off may go on with another one', async () => {
  e2ee.getMessageRecoveryStatus.mockResolvedValue(status({ state: 'setup_required' }));
  const { gate } = await open();
  // `isOtherSetupPassword` looks at the code alone, so a plain error that carries it is enough.
  const waits = Object.assign(new Error('Already waiting'), { code: 'message_recovery_setup_password_changed' });
  e2ee.setupMessageRecovery.mockRejectedValueOnce(waits);
  await act(() => gate.current.setup('another'));
  expect(gate.current).toMatchObject({ phase: 'setup', error: 'Already waiting', replacesPassword: true });
  e2ee.setupMessageRecovery.mockResolvedValue({ outcome: 'recovery_code', recoveryCode: 'C1', fingerprint: 'AAAAA' });
  await act(() => gate.current.setup('another'));
  // The second attempt clears the flag before it calls the coordinator, yet still passes true,
  // because it reads the flag from the render in which it was started.
  expect(e2ee.setupMessageRecovery.mock.calls.map(([, , , options]) => options?.replacesPassword)).toEqual([
    false,
    true,
  ]);
  expect(gate.current).toMatchObject({ phase: 'recovery_code', recoveryCode: 'C1', replacesPassword: false });
});

test('who has come past it finds the next screen open, until the server says something new', async () => {
  e2ee.getMessageRecoveryStatus.mockResolvedValue(status({ state: 'setup_required' }));
  const { gate } = await open();
  // Changes the phase to "ready" but keeps "setup" as what the server had said. Later answers are
  // compared with that, not with the open phase.
  act(() => gate.current.continueWithoutRecovery());

  // A second hook beside the first, like another screen in the same session. It begins from the
  // shared store, and the same "setup" from the server doesn't close it.
  const next = await open();
  expect(next.gate.current.phase).toBe('ready');
  e2ee.getMessageRecoveryStatus.mockRejectedValueOnce(new ApiRequestError('Offline', undefined, 'ECONNABORTED'));
  await act(async () => mockShow());
  expect(next.gate.current.phase).toBe('ready');

  // Another device has made a vault.
  e2ee.getMessageRecoveryStatus.mockResolvedValue(status({}));
  // "locked" differs from the remembered "setup", so this counts as news and closes the gate.
  await act(async () => mockShow());
  expect(next.gate.current.phase).toBe('locked');
  next.become(2);
  expect(next.gate.current.phase).toBe('checking');
  await act(settle);
});

describe('who came past it without a vault before a restart', () => {
  const silence = new ApiRequestError('Offline', undefined, 'ECONNABORTED');
  beforeEach(async () => {
    e2ee.getMessageRecoveryStatus.mockResolvedValue(status({ state: 'setup_required' }));
    const { gate } = await open();
    act(() => gate.current.continueWithoutRecovery());
    // Gives `keepPassage` time to write before the hook is unmounted.
    await act(settle);
    cleanup();
    // Stands for the restart: the session's memory is emptied, and the passage has to come from
    // device storage.
    resetInMemoryAccountState();
  });

  test('finds it open without reception, and is asked for nothing that was asked before', async () => {
    e2ee.getMessageRecoveryStatus.mockRejectedValueOnce(silence);
    const { gate, become } = await open();
    expect(gate.current).toMatchObject({ phase: 'ready', pendingDeviceApproval: false });
    // The server answers "setup_required" again, which matches the stored "setup", so the person
    // isn't sent back to the setup.
    await act(async () => mockShow());
    expect(gate.current.phase).toBe('ready');

    e2ee.getMessageRecoveryStatus.mockRejectedValue(silence);
    // The stored name contains the user id, so the passage of user 1 opens nothing for user 2.
    become(2);
    await act(settle);
    expect(gate.current.phase).toBe('error');
  });

  test('is shut out for good once this device was removed', async () => {
    e2ee.getMessageRecoveryStatus.mockResolvedValue(status({ pendingDeviceApproval: true }));
    const first = await open();
    expect(first.gate.current.phase).toBe('locked');
    cleanup();
    resetInMemoryAccountState();
    // The check before had found a pending approval and forgotten the passage, so silence now
    // finds nothing to fall back on and ends in "error".
    e2ee.getMessageRecoveryStatus.mockRejectedValue(silence);
    const second = await open();
    expect(second.gate.current.phase).toBe('error');
  });
});

test('who had their messages open before a restart finds them open, unless the server says otherwise', async () => {
  e2ee.hasOpenMessageRecovery.mockResolvedValue(true);
  let answer!: (found: Status) => void;
  e2ee.getMessageRecoveryStatus.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const { gate } = await open();
  // The device's own record opens the gate while the server's answer is still out. That answer
  // then differs in both phase and approval, and replaces the open state.
  expect(gate.current).toMatchObject({ phase: 'ready', pendingDeviceApproval: false });
  await act(async () => answer(status({ pendingDeviceApproval: true })));
  expect(gate.current).toMatchObject({ phase: 'locked', pendingDeviceApproval: true });
});

test('open messages close when the vault is not the one that was known, and stay open without reception', async () => {
  e2ee.hasOpenMessageRecovery.mockResolvedValue(true);
  // This error has no failed request as its cause, so it counts as an answer and closes messages
  // even where they were open before.
  const alarm = new MessageE2eeError('Recovery was stopped for safety.', 'message_recovery_rollback_detected');
  e2ee.getMessageRecoveryStatus.mockRejectedValueOnce(alarm);
  const { gate } = await open();
  expect(gate.current).toMatchObject({ phase: 'error', error: 'Recovery was stopped for safety.' });

  e2ee.getMessageRecoveryStatus.mockResolvedValueOnce(status({ state: 'unlocked' }));
  await act(async () => mockShow());
  // The same class of error, but caused by a request that got no answer. `isSilence` tells the two
  // apart, and silence leaves an open gate alone.
  const silence = new MessageE2eeError(
    'Try later.',
    'late',
    undefined,
    new ApiRequestError('Offline', undefined, 'ECONNABORTED'),
  );
  e2ee.getMessageRecoveryStatus.mockRejectedValueOnce(silence);
  await act(async () => mockShow());
  expect(gate.current.phase).toBe('ready');
  e2ee.getMessageRecoveryStatus.mockRejectedValueOnce(alarm);
  await act(async () => mockShow());
  expect(gate.current.phase).toBe('error');
});

test('a device that was removed has no way around the gate any more', async () => {
  e2ee.getMessageRecoveryStatus.mockResolvedValue(status({}));
  const { gate } = await open();
  act(() => gate.current.continueWithoutRecovery());
  // The phase found is "locked" both before and after. The changed `pendingDeviceApproval` alone
  // makes this news and takes back the way around.
  e2ee.getMessageRecoveryStatus.mockResolvedValue(status({ pendingDeviceApproval: true }));
  await act(async () => mockRefuse());
  expect(gate.current).toMatchObject({ phase: 'locked', pendingDeviceApproval: true });
});

test('a lost answer is no reason to ask the person on a line that only loses some', async () => {
  const silence = new MessageE2eeError('Try later.', 'late', undefined, new ApiRequestError('Offline'));
  // Two lost answers, and the third try succeeds, which is within the five tries that `check`
  // allows.
  e2ee.getMessageRecoveryStatus.mockRejectedValueOnce(silence).mockRejectedValueOnce(silence);
  e2ee.getMessageRecoveryStatus.mockResolvedValue(status({ state: 'unlocked' }));
  server.answer = () => json({});
  // A request that succeeds comes first, so the losses happen on a line that has just worked.
  await client.get('/api/me/');
  const { gate } = await open();
  expect(gate.current.phase).toBe('ready');
});
