import { useRef } from 'react';

interface Zoom {
  min: number;
  max: number;
  set(zoom: number): void;
}
/** What a touch looks like on the phone and in the browser. */
interface Pinch {
  nativeEvent: { touches: ArrayLike<{ pageX: number; pageY: number }> };
}

const distance = ({ 0: one, 1: other }: Pinch['nativeEvent']['touches']) =>
  Math.hypot(one!.pageX - other!.pageX, one!.pageY - other!.pageY);

/** Two fingers zoom. For the element that shows the picture. */
export function usePinchZoom(zoom: Zoom | undefined) {
  const pinch = useRef({ zoom: zoom?.min ?? 1, from: 0, fingers: 0 });
  return {
    onTouchStart({ nativeEvent: { touches } }: Pinch) {
      if (touches.length === 2) Object.assign(pinch.current, { from: pinch.current.zoom, fingers: distance(touches) });
    },
    onTouchMove({ nativeEvent: { touches } }: Pinch) {
      if (!zoom || touches.length !== 2) return;
      const { from, fingers } = pinch.current;
      pinch.current.zoom = Math.min(zoom.max, Math.max(zoom.min, (from * distance(touches)) / fingers));
      zoom.set(pinch.current.zoom);
    },
  };
}
