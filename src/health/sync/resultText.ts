import { countOf } from '@/core/format';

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

/** What the settings show of a sync that went through. */
export function resultText({ found, created, newPrs, isHistory }: RunsSynced): string {
  if (found === 0) return 'No watch runs found';
  if (created > 0 && isHistory) return `Imported ${countOf(created, 'run')} from your history`;
  const imported = created > 0 ? `Imported ${countOf(created, 'new run')}` : 'Already up to date';
  return newPrs > 0 && !isHistory ? `${imported} · ${countOf(newPrs, 'new PR')}!` : imported;
}
