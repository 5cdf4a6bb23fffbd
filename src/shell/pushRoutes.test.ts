/*
 * Covers the three steps from a notification to a screen: reading the conversation from a route,
 * deciding how to go there, and opening it without repeats. The first two are plain functions
 * tested by tables; the opener runs against mocked screens and a fake clock, because its memory of
 * events and routes depends on time.
 */
import {
  createPushRouteOpener,
  decidePushRouteNavigation,
  messageConversationIdFromRoute,
  type PushRouteScreens,
} from './pushRoutes';

test.each([
  ['/messages/42', '42'],
  [' /messages/42/?from=push#top ', '42'],
  ['/messages/a%20b', 'a b'],
  ['/messages/50%', '50%'],
  ['/messages', null],
  ['/messages/', null],
  ['/messages/42/info', null],
  ['/messages/security', null],
  ['/activity/42', null],
  ['', null],
  [null, null],
])('the route %j shows the conversation %j', (route, id) => {
  expect(messageConversationIdFromRoute(route)).toBe(id);
});

// A conversation counts as open either by the current path or by the active id, so 'noop' appears
// once for each.
test.each([
  ['push', '/activity/7', '/messages/7', null],
  ['navigate', '/messages/7', '/workouts/live_feed', null],
  ['navigate', '/messages/7', '/messages/security', null],
  ['noop', '/messages/7', '/messages/7', null],
  ['noop', '/messages/7', '/notifications', '7'],
  ['replace', '/messages/7', '/messages/8', '8'],
] as const)(
  '%s to %s from %s with conversation %s open',
  (decision, targetRoute, currentPath, activeConversationId) => {
    expect(decidePushRouteNavigation({ activeConversationId, currentPath, targetRoute })).toBe(decision);
  },
);

describe('opening what a notification carries', () => {
  let screens: jest.Mocked<PushRouteScreens>;
  let open: (route: string, key: string) => void;
  beforeEach(() => {
    jest.useFakeTimers();
    screens = {
      currentPath: jest.fn(() => '/workouts/live_feed'),
      activeConversationId: jest.fn(() => null),
      markRead: jest.fn(),
      go: jest.fn(),
    };
    // The opener remembers keys and its last route inside itself, so each test needs a new one.
    open = createPushRouteOpener(screens);
  });
  afterEach(() => jest.useRealTimers());

  const after = (ms: number) => jest.setSystemTime(Date.now() + ms);

  test('the same event opens its route once within a minute', () => {
    open('/activity/7', 'fcm:1');
    after(59_000);
    open('/activity/7', 'fcm:1');
    expect(screens.go).toHaveBeenCalledTimes(1);
    // Now 61 seconds after the first call, so the key, kept for 60, is forgotten. At 59 seconds it
    // still blocked the route.
    after(2_000);
    open('/activity/7', 'fcm:1');
    expect(screens.go).toHaveBeenCalledTimes(2);
  });

  test('two events for one tap open the route once, a later one opens it again', () => {
    open('/activity/7', 'fcm:1');
    // The key is new, but the trimmed route equals the last one, so this is dropped as the same
    // tap.
    open(' /activity/7 ', 'local:1');
    after(4_000);
    // An empty key skips the check by event. The route still blocks, as exactly 4,000 ms counts as
    // within the window; one millisecond more opens it.
    open('/activity/7', '');
    expect(screens.go).toHaveBeenCalledTimes(1);
    after(1);
    open('/activity/7', 'fcm:2');
    expect(screens.go.mock.calls).toEqual([
      ['push', '/activity/7'],
      ['push', '/activity/7'],
    ]);
  });

  test('the conversation on screen is marked read and stays', () => {
    screens.activeConversationId.mockReturnValue('7');
    open('/messages/7', 'fcm:1');
    expect(screens.markRead).toHaveBeenCalledWith('7');
    expect(screens.go).not.toHaveBeenCalled();
  });
});
