/** Whether that moment lies less than so many milliseconds back. One that is still to come, by a clock that was wrong, doesn't. */
export function isRecent(moment: string | null, milliseconds: number): boolean {
  const age = Date.now() - Date.parse(moment ?? '');
  return age >= 0 && age < milliseconds;
}
