/*
 * Drives useDeviceLinkReview with a mocked coordinator and fake timers. open() renders the hook
 * and lets its first load settle, and a further 2000 ms lets one poll run. A poll finds whatever
 * was queued on the mocks before that time passes, so the order of mocking and passing matters.
 */
import { act, renderHook } from '@testing-library/react';

import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import { startOver } from '@/testing/startOver';

import { useDeviceLinkReview } from './useDeviceLinkReview';

// Replaces the whole module, so the hook finds these four functions and no others.
jest.mock('@/e2ee/coordinator', () => ({
  messageE2eeCoordinator: {
    getMessageDeviceLinkRequest: jest.fn(),
    completeMessageDeviceLink: jest.fn(),
    approveMessageDeviceLink: jest.fn(),
    getMessageRecoveryStatus: jest.fn(),
  },
}));

const e2ee = jest.mocked(messageE2eeCoordinator);
type ReviewedRecord = Awaited<ReturnType<typeof e2ee.getMessageDeviceLinkRequest>>;
const record = (change: object) => ({ id: 'a', status: 'pending', ...change }) as ReviewedRecord;
const onOther = record({ isCurrentDevice: false, canApprove: true });

beforeEach(() => {
  jest.resetAllMocks();
  jest.useFakeTimers();
  startOver(1);
});
afterEach(() => jest.useRealTimers());

/**
 * Even 0 ms is useful: the async variant also lets settled promises run on, within act.
 */
const pass = (ms = 0) => act(() => jest.advanceTimersByTimeAsync(ms));
async function open() {
  const { result } = renderHook(() => useDeviceLinkReview(1, 'a'));
  await pass();
  return result;
}

test('the new device finishes an approved request by itself, also after a lost answer', async () => {
  e2ee.getMessageDeviceLinkRequest.mockResolvedValueOnce(record({ isCurrentDevice: true }));
  const review = await open();
  e2ee.getMessageDeviceLinkRequest.mockResolvedValue(record({ isCurrentDevice: true, status: 'approved' }));
  // The poll finds the request approved, but completing it fails. The record shown stays pending,
  // hence unsettled, so the next poll tries again.
  e2ee.completeMessageDeviceLink.mockRejectedValueOnce(new Error('Lost'));
  await pass(2000);
  expect(review.current).toMatchObject({ record: { status: 'pending' }, error: 'Lost', busy: undefined });

  e2ee.completeMessageDeviceLink.mockResolvedValueOnce(record({ status: 'completed' }));
  await pass(2000);
  expect(review.current).toMatchObject({ record: { status: 'completed', isCurrentDevice: true }, error: '' });
  await pass(10_000);
  // One load on opening and two polls; the settled record has ended the interval.
  expect(e2ee.getMessageDeviceLinkRequest).toHaveBeenCalledTimes(3);
});

test('a completed request whose key is gone says so instead of leading to messages', async () => {
  e2ee.getMessageDeviceLinkRequest.mockResolvedValue(record({ isCurrentDevice: true, status: 'completed' }));
  e2ee.getMessageRecoveryStatus.mockResolvedValue({ pendingDeviceApproval: true } as never);
  const review = await open();
  expect(review.current.record).toBeUndefined();
  expect(review.current.error).toMatch(/^This completed request no longer has its one-time key/);
});

test('a cancelled approval leaves the request to be decided, and a double tap asks once', async () => {
  // Answers more than once, because decide loads the request again after a failure.
  e2ee.getMessageDeviceLinkRequest.mockResolvedValue(onOther);
  const review = await open();
  e2ee.approveMessageDeviceLink.mockRejectedValueOnce(new Error('Approval was canceled.'));
  act(() => {
    void review.current.decide('approve');
    // Both calls come from one render and read the same isBusy, so it is deciding.run that has to
    // refuse the second.
    void review.current.decide('approve');
  });
  await pass();
  expect(e2ee.approveMessageDeviceLink).toHaveBeenCalledTimes(1);
  expect(review.current).toMatchObject({ record: onOther, error: 'Approval was canceled.', busy: undefined });
});

test('a load from before the approval does not bring its buttons back', async () => {
  e2ee.getMessageDeviceLinkRequest.mockResolvedValueOnce(onOther);
  const review = await open();
  let answer: (late: ReviewedRecord) => void = () => {};
  e2ee.getMessageDeviceLinkRequest.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  await pass(2000);
  e2ee.approveMessageDeviceLink.mockResolvedValueOnce(record({ status: 'approved' }));
  act(() => void review.current.decide('approve'));
  await pass();
  // This load began when decisions.current was 0. The approval has raised it to 1, so the late
  // answer is not written over the approved record.
  answer(onOther);
  await pass();
  expect(review.current.record).toMatchObject({ status: 'approved', canApprove: false });
});
