/**
 * For a view beside a field: a press on it leaves the focus in the field, and with it the keyboard. A phone does so
 * anyway and knows nothing of the event; in a browser the press would take the focus first.
 */
export const keepsFocus = { onMouseDown: (event: { preventDefault(): void }) => event.preventDefault() };
