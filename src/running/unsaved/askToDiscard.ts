/*
 * Asks before a run or walk is thrown away; onDiscard is called by the destructive button, not by
 * Cancel.
 */
import { appAlert } from '@/shell/dialog/appAlert';

export const askToDiscard = (kind: 'run' | 'walk', onDiscard: () => void): void =>
  appAlert(`Discard this ${kind}?`, `It hasn't been saved, and nothing can bring it back.`, [
    { text: 'Cancel', style: 'cancel' },
    { text: 'Discard', style: 'destructive', onPress: onDiscard },
  ]);
