/** Whose data a cache entry, a queued action or a store belongs to. */
export type ViewerScope = 'anonymous' | `user:${string}`;

let activeScope: ViewerScope = 'anonymous';
let sessionNumber = 0;
const resets = new Set<() => void>();

export const getActiveViewerScope = (): ViewerScope => activeScope;

export function scopeOfViewer(id: string | number | null | undefined): ViewerScope {
  const text = String(id ?? '').trim();
  return text === '' ? 'anonymous' : `user:${text}`;
}

export function setActiveViewerScope(id: string | number | null | undefined): void {
  activeScope = scopeOfViewer(id);
}

/**
 * Remembers the viewer of this moment. The function it gives answers whether that viewer's session still runs:
 * ask it after every wait, before an answer, a rollback or a timer changes anything.
 */
export function rememberViewer(): () => boolean {
  const remembered = sessionNumber;
  return () => remembered === sessionNumber;
}

/** Called once for each store when it is made; it runs at every change of viewer. */
export function registerAccountReset(reset: () => void): void {
  resets.add(reset);
}

/** Ends what the former viewer's work may still change, and empties every account store. */
export function resetInMemoryAccountState(): void {
  sessionNumber += 1;
  for (const reset of resets) reset();
}
