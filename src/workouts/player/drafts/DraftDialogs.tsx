/** "Add Exercise" and "Exercise already exists". */
export function DraftDialogs() {
  return null;
}
