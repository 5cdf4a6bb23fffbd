/*
 * Renders the menu alone with mocked handlers and a mocked clipboard, and presses its buttons by
 * name. One test looks at the reactions and at what is offered for a message without text, the
 * other at the order of copying and closing.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import { copyText } from '@/native/clipboard';
import { useDialogStore } from '@/shell/dialog/appAlert';

import type { MessageRecord } from '../../messages/records';
import { MessageMenu } from './MessageMenu';

jest.mock('@/native/clipboard', () => ({ copyText: jest.fn() }));

const handlers = { onReact: jest.fn(), onReply: jest.fn(), onClose: jest.fn() };
/**
 * The cast lets a test name just the fields it needs; they come last and so override the defaults.
 */
const open = (message: Partial<MessageRecord>) =>
  render(<MessageMenu message={{ body: '', myReaction: null, ...message } as MessageRecord} {...handlers} />);
/**
 * Gives null instead of throwing, so a missing button can be expected as well.
 */
const button = (name: string) => screen.queryByRole('button', { name });

beforeEach(() => jest.clearAllMocks());

test('offers five reactions, of which one may be given already, and copies only what has text', () => {
  open({ myReaction: '❤\uFE0F' });
  const names = ['Heart', 'Fire', 'Laughing', 'Strong', 'Eyes'];
  expect(names.map((name) => button(name)?.getAttribute('aria-pressed'))).toEqual([
    'true',
    'false',
    'false',
    'false',
    'false',
  ]);
  expect(button('Copy')).toBeNull();
  fireEvent.click(button('Heart')!);
  expect(handlers.onReact.mock.calls).toEqual([['❤\uFE0F']]);
});

test('closes once the text is copied, and says so when it cannot be', async () => {
  const copying = jest.mocked(copyText);
  open({ body: 'River loop?' });
  let finish = () => {};
  // Held open until finish is called, so the test can see that the menu doesn't close early.
  copying.mockReturnValueOnce(new Promise((resolve) => (finish = resolve)));
  fireEvent.click(button('Copy')!);
  expect(copying.mock.calls).toEqual([['River loop?']]);
  expect(handlers.onClose).not.toHaveBeenCalled();
  await act(async () => finish());
  expect(handlers.onClose).toHaveBeenCalledTimes(1);
  expect(useDialogStore.getState().config).toBeNull();

  jest.spyOn(console, 'error').mockImplementation();
  copying.mockRejectedValueOnce(new Error('Not allowed'));
  // The mocked onClose unmounts nothing, so the same button is still there for a second try.
  await act(async () => void fireEvent.click(button('Copy')!));
  expect(useDialogStore.getState().config?.title).toBe('Could not copy this message');
});
