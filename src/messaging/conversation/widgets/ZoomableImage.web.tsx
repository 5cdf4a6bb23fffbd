import { useEffect, useEffectEvent, useRef } from 'react';

import { watchZoom } from './watchZoom';
import type { ZoomableImageProps } from './ZoomableImage.types';

/** Fills the screen without being cut; fingers, the mouse and its wheel enlarge and move it. */
export function ZoomableImage({ uri, onTap }: ZoomableImageProps) {
  const area = useRef<HTMLDivElement>(null);
  const picture = useRef<HTMLImageElement>(null);
  const tap = useEffectEvent(onTap);
  useEffect(() => watchZoom(area.current!, picture.current!, () => tap()), []);
  return (
    <div ref={area} style={{ position: 'absolute', inset: 0, overflow: 'hidden', touchAction: 'none' }}>
      <img
        ref={picture}
        src={uri}
        alt="Photo"
        draggable={false}
        style={{ width: '100%', height: '100%', objectFit: 'contain', userSelect: 'none' }}
      />
    </div>
  );
}
