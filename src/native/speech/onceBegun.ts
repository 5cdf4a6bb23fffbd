/** Phones without a voice say neither that they begin nor that they fail. */
const SILENCE_MS = 1000;

/** Whichever comes first of a text's many events, or none of them, counts as its beginning. */
export function onceBegun(onBegun: () => void): () => void {
  let isOver = false;
  const begin = () => {
    if (isOver) return;
    isOver = true;
    clearTimeout(silence);
    onBegun();
  };
  const silence = setTimeout(begin, SILENCE_MS);
  return begin;
}
