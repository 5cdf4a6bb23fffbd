/*
 * Sends one made-up sweep per case through `watchFlings` and compares the directions it reports.
 * The events start on an inner element and bubble to the watched area, so that the style of what
 * lies between them counts as well.
 */
import { watchFlings } from './watchFlings';

interface Sweep {
  x: number;
  y?: number;
  ms?: number;
  /** The style of what the finger begins on. */
  style?: Partial<CSSStyleDeclaration>;
  wideContent?: boolean;
  fingers?: number;
  end?: 'touchend' | 'touchcancel';
}

function flingsOf({ x, y = 0, ms = 100, style, wideContent, fingers = 1, end = 'touchend' }: Sweep) {
  const area = document.body.appendChild(document.createElement('div'));
  const inner = area.appendChild(document.createElement('div'));
  Object.assign(inner.style, style);
  // The test DOM lays nothing out and widths are 0, so the row can only be wider than its frame if
  // told so.
  if (wideContent) Object.defineProperty(inner, 'scrollWidth', { value: 900 });
  const flings: number[] = [];
  watchFlings(area, (direction) => flings.push(direction));
  const send = (type: string, clientX: number, clientY: number, timeStamp: number) => {
    const touches = Array.from({ length: fingers }, () => ({ clientX, clientY }));
    const event = Object.assign(new Event(type, { bubbles: true }), { touches, changedTouches: touches });
    // An event's own time can't be assigned, so a property defined on the event hides it; the
    // length of the sweep is read from it.
    Object.defineProperty(event, 'timeStamp', { value: timeStamp });
    inner.dispatchEvent(event);
  };
  send('touchstart', 200, 200, 0);
  send(end, 200 + x, 200 + y, ms);
  return flings;
}

// For the first case, 120 exceeds both 60 and twice 30, so it counts; while scrolling, 80 falls
// short of twice 300.
it.each<[string, Sweep, number[]]>([
  ['to the left', { x: -120, y: 30 }, [1]],
  ['to the right', { x: 120 }, [-1]],
  ['while scrolling', { x: 80, y: 300 }, []],
  ['as a tap', { x: 10 }, []],
  ['slowly, as who marks text', { x: 200, ms: 900 }, []],
  ['with two fingers', { x: 200, fingers: 2 }, []],
  ['taken away', { x: 200, end: 'touchcancel' }, []],
  ['over a row that scrolls to the side', { x: 200, style: { overflowX: 'auto' }, wideContent: true }, []],
  ['over a row that has no more to show', { x: -200, style: { overflowX: 'auto' } }, [1]],
])('a finger that moves %s', (_, sweep, flings) => {
  expect(flingsOf(sweep)).toEqual(flings);
});
