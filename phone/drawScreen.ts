import type { ReactElement } from 'react';

import { act, cleanup, render, type RenderResult } from '@testing-library/react-native';

import type { Drawn } from './refusals';

const QUIET_MS = { first: 80, later: 20 };
const PATIENCE_MS = 10_000;
const SCREEN = { x: 0, y: 0, width: 412, height: 892 };

/** Until the screen has all its answers. */
async function settle(quietMs: number): Promise<void> {
  const since = Date.now();
  for (let quietSince = since; Date.now() - quietSince < quietMs && Date.now() - since < PATIENCE_MS;) {
    await act(() => new Promise((resolve) => setTimeout(resolve, 20)));
    if (globalThis.underway > 0) quietSince = Date.now();
  }
}

/** Nobody measures anything here, and pagers and lists draw their pages only when they know their size. */
function measure({ UNSAFE_root: root }: RenderResult): void {
  const waiting = root.findAll(({ type, props }) => typeof type === 'string' && props.onLayout);
  act(() => {
    for (const { props } of waiting) props.onLayout({ nativeEvent: { layout: SCREEN }, persist() {} });
  });
}

/** Gives what a phone would show once everything has come. */
export async function drawScreen(screen: ReactElement): Promise<Drawn> {
  const rendered = render(screen);
  await settle(QUIET_MS.first);
  // A list inside of a pager has its turn after it.
  for (let depth = 0; depth < 2; depth++) {
    measure(rendered);
    await settle(QUIET_MS.later);
  }
  const drawn = rendered.toJSON() as Drawn;
  cleanup();
  return drawn;
}

export function countTexts(drawn: Drawn): number {
  if (!drawn || typeof drawn === 'string') return drawn ? 1 : 0;
  const inside = Array.isArray(drawn) ? drawn : (drawn.children ?? []);
  return inside.reduce<number>((sum, each) => sum + countTexts(each), 0);
}
