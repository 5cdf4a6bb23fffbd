/** The dialogs of a value, the notes and the history, and the celebration. */
export function EditDialogs() {
  return null;
}
