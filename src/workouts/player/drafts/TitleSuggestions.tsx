/** Exercises that match a draft's title, below the header. */
export function TitleSuggestions() {
  return null;
}
