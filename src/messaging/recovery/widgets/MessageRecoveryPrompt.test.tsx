/*
 * Draws the recovery prompt with plain callbacks in place of the hook, and checks what it asks
 * for, what it passes on and where it leads. Props stay as given, so a test that needs a new error
 * or phase has to draw again.
 */
import { useEffect as mockUseEffect } from 'react';
import { act, fireEvent, render, screen } from '@testing-library/react';

import { startOver } from '@/testing/startOver';

import { MessageRecoveryPrompt, type MessageRecoveryPromptProps } from './MessageRecoveryPrompt';

const mockPush = jest.fn();
jest.mock('expo-router', () => ({
  useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]),
  useRouter: () => ({ push: mockPush }),
}));
jest.mock('@/shell/useBottomSpace', () => ({ useBottomSpace: () => 0 }));

const PASSWORD = 'finch quarry tumble oboe';
const draw = (props: Partial<MessageRecoveryPromptProps>) => (
  <MessageRecoveryPrompt
    phase="locked"
    error=""
    replacesPassword={false}
    recoveryCode=""
    reanchorFingerprint=""
    operationStage="idle"
    pendingDeviceApproval={false}
    onSetup={jest.fn()}
    onUnlock={jest.fn()}
    onRequestDeviceLink={jest.fn()}
    onContinue={jest.fn()}
    onRetry={jest.fn()}
    onCodeSaved={jest.fn()}
    onConfirmReanchor={jest.fn()}
    {...props}
  />
);
const field = (name: string) => screen.getByLabelText<HTMLInputElement>(name);
const button = (name: string) => screen.getByRole('button', { name });
const type = (name: string, value: string) => fireEvent.change(field(name), { target: { value } });
/**
 * The async `act` also lets the promises that the click has started go on before the test looks
 * again.
 */
const press = (name: string) => act(async () => void fireEvent.click(button(name)));

beforeEach(() => startOver(1));

test('a vault is set up once with two equal strong passwords, which stay for another attempt', async () => {
  let finish!: () => void;
  const onSetup = jest.fn(() => new Promise<void>((resolve) => (finish = resolve)));
  render(draw({ phase: 'setup', onSetup }));
  type('Recovery password', PASSWORD);
  await screen.findByText('Strong', undefined, { timeout: 5000 });
  // Too early, since the password isn't confirmed yet. The single call expected below shows that
  // this press did nothing.
  await press('Set up recovery');
  type('Confirm new recovery password', PASSWORD);
  const submit = button('Set up recovery');
  // Nothing is awaited between the two clicks, and still just one setup may start.
  await act(async () => {
    fireEvent.click(submit);
    fireEvent.click(submit);
  });
  expect(onSetup.mock.calls).toEqual([[PASSWORD]]);
  expect(button('Checking recovery…').getAttribute('aria-busy')).toBe('true');
  await act(async () => finish());
  expect(field('Confirm new recovery password').value).toBe(PASSWORD);
});

test('password and code are asked for one at a time, and a wrong one is gone after the attempt', async () => {
  const onUnlock = jest.fn(async () => {});
  render(draw({ onUnlock }));
  type('Recovery password', 'guess');
  await press('Use recovery code instead');
  expect(field('Recovery code').value).toBe('');
  type('Recovery code', 'ab cd');
  await press('Restore messages');
  // The text goes on as it was typed, space included, together with the kind that tells a code
  // from a password.
  expect(onUnlock).toHaveBeenCalledWith('recovery_code_v1', 'ab cd');
  // The hook's `unlock` resolves even when it fails, so the prompt empties the field after an
  // attempt that merely ended.
  expect(field('Recovery code').value).toBe('');
});

test('another device is asked from a device that waits, which has no way on without', async () => {
  // This action rejects as well as setting an error. The prompt has to catch the rejection, and
  // shows the message once, from its props.
  const onRequestDeviceLink = jest.fn().mockRejectedValueOnce(new Error('Offline'));
  const props = { pendingDeviceApproval: true, onRequestDeviceLink };
  const { rerender, unmount } = render(draw(props));
  expect(screen.queryByRole('button', { name: 'Continue without restoring' })).toBeNull();
  await press('Approve from another device');
  rerender(draw({ ...props, error: 'Offline' }));
  expect(screen.getAllByText('Offline')).toHaveLength(1);
  onRequestDeviceLink.mockResolvedValue({ id: 'a/b' });
  await press('Approve from another device');
  // The id is encoded, so that "a/b" stays one part of the path as "a%2Fb".
  expect(mockPush.mock.calls).toEqual([['/settings/message-recovery/link/a%2Fb']]);

  // Who has left the screen during a long wait isn't led away from where they are.
  let answer = (_: object) => {};
  onRequestDeviceLink.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  await press('Approve from another device');
  unmount();
  await act(async () => answer({ id: 'c' }));
  // Still the one push from before the unmount.
  expect(mockPush).toHaveBeenCalledTimes(1);
});
