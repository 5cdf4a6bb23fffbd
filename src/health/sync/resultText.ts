/** Instead of a sync's result. */
export const ACCESS_REFUSED = 'Permission not granted';

interface RunsSynced {
  /** How many the platform had. */
  found: number;
  /** How many of them were new to the account. */
  created: number;
  newPrs: number;
  /** It was the sync that brings the whole history. */
  isHistory: boolean;
}

const counted = (count: number, what: string) => `${count} ${what}${count === 1 ? '' : 's'}`;

/** What the settings show of a sync that went through. */
export function resultText({ found, created, newPrs, isHistory }: RunsSynced): string {
  if (found === 0) return 'No watch runs found';
  if (created > 0 && isHistory) return `Imported ${counted(created, 'run')} from your history`;
  const imported = created > 0 ? `Imported ${counted(created, 'new run')}` : 'Already up to date';
  return newPrs > 0 && !isHistory ? `${imported} · ${counted(newPrs, 'new PR')}!` : imported;
}
