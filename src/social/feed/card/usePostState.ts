import { useCallback, useState } from 'react';

/** A row is used again for other posts. This state belongs to the post, and starts afresh with the next one. */
export function usePostState<Value>(key: string, initial: Value): [Value, (value: Value) => void] {
  const [state, setState] = useState({ key, value: initial });
  const set = useCallback((value: Value) => setState({ key, value }), [key]);
  return [state.key === key ? state.value : initial, set];
}
