import { useLayoutEffect, type RefObject } from 'react';
import type { TextInput } from 'react-native';

const growsByItself = globalThis.CSS?.supports('field-sizing', 'content');

function fitRows(area: HTMLTextAreaElement): void {
  area.rows = 1;
  const { lineHeight, paddingTop, paddingBottom } = getComputedStyle(area);
  const text = area.scrollHeight - parseFloat(paddingTop) - parseFloat(paddingBottom);
  area.rows = Math.max(1, Math.floor(text / parseFloat(lineHeight)));
}

/** Where a browser doesn't know `field-sizing`, a field of several lines gets as many as its text has. */
export function useTextHeight(field: RefObject<TextInput | null>): void {
  useLayoutEffect(() => {
    const element = field.current as unknown as HTMLElement;
    if (!growsByItself && element instanceof HTMLTextAreaElement) fitRows(element);
  });
}
