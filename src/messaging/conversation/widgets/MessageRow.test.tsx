/*
 * Draws one message row and checks what a finger, a mouse click or the message's own fields make
 * of it. The helpers build a complete message or attachment from defaults, and the row gets one
 * shared set of mocked actions, so a test reads the outcome from the calls those mocks recorded.
 * Timers are faked for each test because holding depends on elapsed time, and the recorded calls
 * are cleared afterwards so that no test counts those of another.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';

import type { MessageAttachmentRecord, MessageRecord } from '../../messages/records';
import { MessageRow, type MessageRowProps } from './MessageRow';

jest.mock('expo-router', () => ({ router: {} }));

/**
 * With `satisfies` a missing action is a type error, while each entry keeps its mock type, so
 * `.mock.calls` stays reachable below.
 */
const actions = {
  toggleTime: jest.fn(),
  openMenu: jest.fn(),
  reply: jest.fn(),
  retry: jest.fn(),
  showImage: jest.fn(),
  activateVoice: jest.fn(),
  reload: jest.fn(),
} satisfies MessageRowProps['actions'];

const written = (given: Partial<MessageRecord> = {}): MessageRecord => ({
  id: 'm1',
  clientMessageId: 'c1',
  conversationId: 'talk',
  sender: { id: 2, username: 'mia', avatarUrl: null },
  kind: 'text',
  body: 'River loop?',
  sharedType: '',
  sharedId: '',
  sharedExercise: null,
  attachments: [],
  reactions: [],
  myReaction: null,
  replyTo: null,
  deletedAt: null,
  createdAt: new Date().toISOString(),
  updatedAt: '',
  deliveryStatus: 'sent',
  sendError: '',
  encryptionVersion: '',
  ...given,
});
const attached = (type: string, given: Partial<MessageAttachmentRecord> = {}): MessageAttachmentRecord => ({
  id: 1,
  type,
  mimeType: '',
  originalFilename: '',
  size: 0,
  durationMs: 0,
  waveform: [],
  codec: '',
  fileUrl: 'https://kavel.test/file',
  createdAt: '',
  ...given,
});

const show = (message: MessageRecord, given: Partial<MessageRowProps> = {}) =>
  render(
    <MessageRow
      message={message}
      isOwn={false}
      isTimeShown={false}
      activeVoiceId={null}
      actions={actions}
      {...given}
    />,
  );

beforeEach(() => jest.useFakeTimers());
afterEach(() => {
  jest.useRealTimers();
  jest.clearAllMocks();
});

/**
 * Offsets count from 100, so a pull of -100 ends at 0 and not at a negative place on the screen.
 */
function finger(x: number, y = 0) {
  const touches = [{ identifier: 0, clientX: 100 + x, clientY: 100 + y }];
  return { touches, changedTouches: touches };
}
/** Down on the message, along the places, and up again. */
function drag(...places: [x: number, y?: number][]) {
  // Found by the default body: a message given another one can't be dragged with this helper.
  const target = screen.getByText('River loop?');
  fireEvent.touchStart(target, finger(0));
  for (const place of places) fireEvent.touchMove(target, finger(...place));
  // No finger is left, so `touches` is empty. The lift is reported at the starting point, so a
  // reply expected after a pull to 100 has to come from the last move, not from where the finger
  // went up.
  fireEvent.touchEnd(target, { ...finger(0), touches: [] });
}

// Half of 90 is 45, more than `REPLY_PX`, and still no reply is expected. The numbers fit a pull
// counted from the first move at 12: (100 - 12) / 2 = 44 is enough, (90 - 12) / 2 = 39 is not.
test.each([
  ['far enough to the right', false, [[12], [100]], 1],
  ['not far enough', false, [[12], [90]], 0],
  ['far, and back again', false, [[12], [100], [20]], 0],
  ['to the wrong side', false, [[-12], [-100]], 0],
  [
    'up, and then to the right',
    false,
    [
      [5, -12],
      [100, -20],
    ],
    0,
  ],
  ['an own one to the left', true, [[-12], [-100]], 1],
] as const)('pulled %s', (_, isOwn, places, replies) => {
  const message = written();
  show(message, { isOwn });
  drag(...(places as unknown as [number, number?][]));
  // A hold timer that outlived the drag would fire here and open the menu, which the last
  // expectation forbids.
  act(() => jest.runOnlyPendingTimers());
  expect(actions.reply.mock.calls).toEqual(Array(replies).fill([message]));
  expect(actions.openMenu).not.toHaveBeenCalled();
});

test('a finger that rests opens the menu, one that scrolls does not', () => {
  const message = written();
  show(message);
  const target = screen.getByText('River loop?');
  fireEvent.touchStart(target, finger(0));
  fireEvent.touchMove(target, finger(2, 20));
  act(() => jest.advanceTimersByTime(300));
  expect(actions.openMenu).not.toHaveBeenCalled();

  // The same small drift a resting finger has, 2 px each way, must not end the hold. 220 ms is
  // exactly `HOLD_MS`.
  fireEvent.touchStart(target, finger(0));
  fireEvent.touchMove(target, finger(2, 2));
  act(() => jest.advanceTimersByTime(220));
  expect(actions.openMenu.mock.calls).toEqual([[message]]);
  fireEvent.contextMenu(target);
  expect(actions.openMenu).toHaveBeenCalledTimes(2);
});

test('a photo opens, a tap beside it shows the time', () => {
  show(written({ attachments: [attached('image')] }));
  fireEvent.click(screen.getByRole('button', { name: 'Photo' }));
  expect(actions.showImage.mock.calls).toEqual([['https://kavel.test/file']]);
  // The click on the photo must not reach the bubble around it as well.
  expect(actions.toggleTime).not.toHaveBeenCalled();
  fireEvent.click(screen.getByText('River loop?'));
  expect(actions.toggleTime.mock.calls).toEqual([['m1']]);
});

test.each([
  [{ originalFilename: 'plan.pdf', size: 2049 }, 'plan.pdf3 KB'],
  [{ originalFilename: '', size: 0 }, 'Document.pdfPDF'],
])('a document %o', (given, text) => {
  show(written({ attachments: [attached('pdf', given)] }));
  expect(screen.getByRole('button').textContent).toContain(text);
});

// The number is the sum of all counts and is left out when it is 1. At most three emojis are
// shown: the fourth reaction adds to the 4 but not to the row of emojis.
test.each([
  ['🔥', [['🔥', 1]]],
  [
    '🔥 👀 2',
    [
      ['🔥', 1],
      ['👀', 1],
    ],
  ],
  [
    '🔥 👀 😂 4',
    [
      ['🔥', 1],
      ['👀', 1],
      ['😂', 1],
      ['💪', 1],
    ],
  ],
] as const)('the badge says "%s"', (text, reactions) => {
  show(written({ reactions: reactions.map(([emoji, count]) => ({ emoji, count })) }));
  expect(screen.getByText(text)).toBeTruthy();
});

test('an own message that failed says why, and is sent again at a tap', () => {
  const failed = written({ deliveryStatus: 'failed', sendError: 'Too large' });
  const { rerender } = show(failed, { isOwn: true });
  fireEvent.click(screen.getByRole('button', { name: 'Failed · Tap to retry — Too large' }));
  // Retrying goes by `clientMessageId`, not by the message's `id`, which would be "m1".
  expect(actions.retry.mock.calls).toEqual([['c1']]);

  // Without a `clientMessageId` there is nothing to retry by, so the same words stay but are no
  // button.
  const unknown = { ...failed, clientMessageId: null, sendError: '' };
  rerender(<MessageRow message={unknown} isOwn isTimeShown={false} activeVoiceId={null} actions={actions} />);
  expect(screen.getByText('Failed · Tap to retry')).toBeTruthy();
  expect(screen.queryByRole('button')).toBeNull();
});
