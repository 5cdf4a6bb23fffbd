/*
 * Drives watchZoom with made-up pointer events on elements that are in no page, and reads the
 * outcome from the layer's inline transform. Every gesture ends in a click, because that is where
 * taps are counted. Time is faked, so a single tap is reported only once a test runs the timers.
 */
import { watchZoom } from './watchZoom';

jest.useFakeTimers();

type Point = [x: number, y: number];

function open() {
  const area = document.createElement('div');
  // The pointerdown listener calls this, so it has to exist here.
  area.setPointerCapture = () => {};
  const layer = document.createElement('img');
  const onTap = jest.fn();
  watchZoom(area, layer, onTap);
  const send = (name: string, values: object = {}) => area.dispatchEvent(Object.assign(new Event(name), values));
  /** Each finger goes from its first place to its second. */
  const move = (...fingers: [Point, Point][]) => {
    // All fingers come down before the first one moves, so a pinch is measured from both.
    for (const step of [0, 1] as const) {
      fingers.forEach((places, pointerId) => {
        const [clientX, clientY] = places[step];
        send(step === 0 ? 'pointerdown' : 'pointermove', { pointerId, clientX, clientY });
      });
    }
    fingers.forEach((_, pointerId) => send('pointerup', { pointerId }));
    // A mouse says so after dragging, too.
    send('click');
  };
  // Two pixels stay within TAP_REACH, so this still counts as a tap.
  const tap = () =>
    move([
      [50, 50],
      [52, 50],
    ]);
  const doubleTap = () => {
    tap();
    tap();
  };
  const spread = (from: number, to: number) =>
    move(
      [
        [100 - from, 0],
        [100 - to, 0],
      ],
      [
        [100 + from, 0],
        [100 + to, 0],
      ],
    );
  return { onTap, move, tap, doubleTap, spread, place: () => layer.style.transform };
}

const unmoved = (scale: number) => `translate(0px, 0px) scale(${scale})`;

it('enlarges by two taps and by two fingers, and goes back to the middle', () => {
  const photo = open();
  photo.doubleTap();
  expect(photo.place()).toBe(unmoved(2.5));
  photo.spread(20, 40);
  // The fingers go from 40 to 80 apart around the same middle: 2.5 * 80 / 40 = 5, with no shift.
  expect(photo.place()).toBe(unmoved(5));
  photo.doubleTap();
  expect(photo.place()).toBe(unmoved(1));
  photo.spread(40, 20);
  // Half of 1 would be 0.5, but the scale never goes below 1.
  expect(photo.place()).toBe(unmoved(1));
  jest.runAllTimers();
  expect(photo.onTap).not.toHaveBeenCalled();
});

it('follows the finger only while it is enlarged, and closes by one tap', () => {
  const photo = open();
  photo.move([
    [0, 0],
    [60, 30],
  ]);
  expect(photo.place()).toBe(unmoved(1));
  photo.doubleTap();
  photo.move([
    [0, 0],
    [60, 30],
  ]);
  photo.move([
    [0, 0],
    [0, 30],
  ]);
  // The second drag starts where the first ended: 30 + 30 = 60 down, and 60 + 0 across.
  expect(photo.place()).toBe('translate(60px, 60px) scale(2.5)');
  jest.runAllTimers();
  expect(photo.onTap).not.toHaveBeenCalled();
  photo.tap();
  jest.runAllTimers();
  expect(photo.onTap).toHaveBeenCalledTimes(1);
});
