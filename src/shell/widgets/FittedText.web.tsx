import { useLayoutEffect, useRef } from 'react';
import { View } from 'react-native';

import { AppText } from './AppText';
import type { FittedTextProps } from './FittedText.types';

/** Browsers don't shrink text by themselves. */
export function FittedText({ minimumScale, ...text }: FittedTextProps) {
  const place = useRef<View>(null);
  useLayoutEffect(() => {
    const box = place.current as unknown as HTMLElement;
    const line = box.firstElementChild as HTMLElement;
    const fit = () => {
      line.style.fontSize = '';
      const scale = line.clientWidth / line.scrollWidth;
      // Sizes come as whole points: the part that is then missing must not turn the end into dots.
      line.style.textOverflow = scale < minimumScale ? 'ellipsis' : 'clip';
      if (scale < 1) {
        const { fontSize } = getComputedStyle(line);
        line.style.fontSize = `${Math.max(minimumScale, scale) * parseFloat(fontSize)}px`;
      }
    };
    fit();
    const resizes = new ResizeObserver(fit);
    resizes.observe(box);
    return () => resizes.disconnect();
  }, [text.children, minimumScale]);

  return (
    <View ref={place} style={{ minWidth: 0, flexShrink: 1 }}>
      <AppText numberOfLines={1} {...text} />
    </View>
  );
}
