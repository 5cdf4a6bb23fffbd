/*
 * Plays a finger's path to `watchPull` and looks at two results: how often it asked for a refresh,
 * and which moves it kept from the browser. The wheel is not played here.
 */
import { watchPull } from './watchPull';

interface Pull {
  moves: [x: number, y: number][];
  scrollTop?: number;
  /** Of a scroller inside the one that refreshes. */
  innerScrollTop?: number;
  end?: 'touchend' | 'touchcancel';
}

/**
 * The sign moves half as far as the finger: 160 down gives 80, past the 70 that a refresh needs.
 */
const down: Pull['moves'] = [
  [0, 40],
  [5, 160],
];

/** A finger that begins at 0, 0 in a scroller's content. */
function pull({ moves, scrollTop = 0, innerScrollTop = 0, end = 'touchend' }: Pull) {
  const scroller = document.createElement('div');
  const inner = scroller.appendChild(document.createElement('div'));
  scroller.scrollTop = scrollTop;
  inner.scrollTop = innerScrollTop;
  const refresh = jest.fn();
  watchPull(scroller, { canRefresh: () => true, onPull: () => {}, onRefresh: refresh });

  const send = (type: string, touches: { clientX: number; clientY: number }[]) => {
    // It has to be cancelable, as a pull is given up at the first move that can't be prevented.
    const event = Object.assign(new Event(type, { bubbles: true, cancelable: true }), { touches });
    inner.dispatchEvent(event);
    return event.defaultPrevented;
  };
  send('touchstart', [{ clientX: 0, clientY: 0 }]);
  const keptFromScrolling = moves.map(([clientX, clientY]) => send('touchmove', [{ clientX, clientY }]));
  send(end, []);
  return { refreshes: refresh.mock.calls.length, keptFromScrolling };
}

it('refreshes after a long pull at the top, and keeps the page from scrolling meanwhile', () => {
  expect(pull({ moves: down })).toEqual({ refreshes: 1, keptFromScrolling: [true, true] });
});

// The first move settles it: 60 sideways against 40 down ends the pull, and the long way down that
// follows is ignored.
it.each<[string, Pull]>([
  ['that begins further down', { moves: down, scrollTop: 20 }],
  ['inside a scroller that can still go back', { moves: down, innerScrollTop: 20 }],
  ['that begins sideways, as a swipe between pages does', { moves: [[60, 40], ...down] }],
  ['upwards', { moves: [[0, -40], ...down] }],
])('leaves a move alone %s', (_, move) => {
  const { refreshes, keptFromScrolling } = pull(move);
  expect(refreshes).toBe(0);
  expect(keptFromScrolling).not.toContain(true);
});

// A way of 130 gives only 65, short of 70; going above the starting point drops the pull, so that
// lifting the finger finds none.
it.each<[string, Pull]>([
  ['is short', { moves: [[0, 130]] }],
  ['goes back up', { moves: [...down, [0, -10]] }],
  ['is taken away', { moves: down, end: 'touchcancel' }],
])('refreshes nothing when the pull %s', (_, move) => {
  expect(pull(move).refreshes).toBe(0);
});
