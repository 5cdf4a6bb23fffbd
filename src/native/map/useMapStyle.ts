import { useEffect, useState } from 'react';

const PATIENCE_MS = 2000;
const NEXT_TRY_MS = 10_000;

const known = new Map<string, object>();

/**
 * The style at this address. Nothing at first; without an answer soon, a map that is only its ground, so that what lies
 * on it can be seen. The streets follow once there is reception.
 */
export function useMapStyle<Style extends object>(address: string, ground: string): Style | undefined {
  const [style, setStyle] = useState(known.get(address));
  useEffect(() => {
    if (known.has(address)) return;
    const leaving = new AbortController();
    const showGround = () => setStyle((shown) => shown ?? groundOnly(ground));
    const timers = [setTimeout(showGround, PATIENCE_MS)];
    const ask = async () => {
      try {
        const answer = await fetch(address, { signal: leaving.signal });
        if (!answer.ok) throw new Error(`The map's style was answered with ${answer.status}`);
        const found = (await answer.json()) as object;
        known.set(address, found);
        setStyle(found);
      } catch (error) {
        if (leaving.signal.aborted) return;
        console.warn('The map shows no streets', error);
        showGround();
        timers.push(setTimeout(() => void ask(), NEXT_TRY_MS));
      }
    };
    void ask();
    return () => {
      leaving.abort();
      timers.forEach(clearTimeout);
    };
  }, [address, ground]);
  return style as Style | undefined;
}

const groundOnly = (ground: string) => ({
  version: 8,
  sources: {},
  layers: [{ id: 'ground', type: 'background', paint: { 'background-color': ground } }],
});
