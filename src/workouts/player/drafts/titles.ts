import { appAlert } from '@/shell/dialog/appAlert';

import type { Player } from '../state';
import { draftTitle, ensureMaterialized, leftPlayers, NEW_TITLE, persistDraftFromTitle, whenIdle } from './creation';
import { persistExistingTitle, shownTitle } from './rename';

/** The focus may only have moved to something that belongs to the title. */
const LEAVING_MS = 150;

/** The title that was left last. It belongs to its entry, whichever is the current one when it is saved. */
const leaving = new WeakMap<Player, { key: string; timer: ReturnType<typeof setTimeout> }>();

/** It has. */
export function stayAtTitle(player: Player): void {
  clearTimeout(leaving.get(player)?.timer);
  leaving.delete(player);
}

export function editTitle(player: Player, key: string): void {
  const { titleEdit, entryOf, set } = player.getState();
  if (titleEdit?.key === key) return stayAtTitle(player);
  if (titleEdit) void saveTitle(player, titleEdit.key);
  set({ titleEdit: { key, text: entryOf(key)?.isDraft ? (entryOf(key)?.draftTitle ?? '') : shownTitle(player, key) } });
}

export function typeTitle(player: Player, key: string, text: string): void {
  const { set, setDraftTitle } = player.getState();
  set({ titleEdit: { key, text } });
  setDraftTitle(key, text);
}

/** Saves the title that is being typed, or that is in a draft. False when a draft stays one for now. */
export async function saveTitle(player: Player, key: string): Promise<boolean> {
  const { titleEdit, entryOf, set } = player.getState();
  if (titleEdit?.key === key) {
    stayAtTitle(player);
    set({ titleEdit: null });
  }
  if (entryOf(key)?.isDraft) return persistDraftFromTitle(player, key);
  if (titleEdit?.key === key) persistExistingTitle(player, key, titleEdit.text);
  return true;
}

/** The field has lost the focus. */
export function leaveField(player: Player, key: string): void {
  if (player.getState().titleEdit?.key !== key) return;
  stayAtTitle(player);
  leaving.set(player, { key, timer: setTimeout(() => void saveTitle(player, key), LEAVING_MS) });
}

const askToLeave = (title: string) =>
  new Promise<boolean>((resolve) =>
    appAlert(`“${title}” is not saved`, 'It could not be created. Leave the workout without it?', [
      { text: 'Stay', style: 'cancel', onPress: () => resolve(false) },
      { text: 'Leave', style: 'destructive', onPress: () => resolve(true) },
    ]),
  );

/** Players whose viewer does without what couldn't be saved. */
const givenUp = new WeakSet<Player>();

/** Before the player is left: saves every title, and whatever else a draft holds. False when the player has to stay. */
export async function leaveTitle(player: Player): Promise<boolean> {
  const { titleEdit, entries, set } = player.getState();
  if (titleEdit) void saveTitle(player, titleEdit.key);
  for (const { key } of entries.filter(({ isDraft }) => isDraft)) {
    await whenIdle(player);
    if (givenUp.has(player)) return true;
    const isAsked = () => !leftPlayers.has(player) && player.getState().dialog !== null;
    if (isAsked()) return false;
    if (await saveDraft(player, key)) continue;
    if (isAsked()) return false;
    if (leftPlayers.has(player)) continue;
    set({ saveError: null });
    if (!(await askToLeave(draftTitle(player, key) || NEW_TITLE))) return false;
    givenUp.add(player);
  }
  return true;
}

async function saveDraft(player: Player, key: string): Promise<boolean> {
  if (draftTitle(player, key)) return persistDraftFromTitle(player, key);
  const hasValues = player.getState().entryOf(key)?.unsaved !== undefined;
  return !hasValues || (await ensureMaterialized(player, key)) !== null;
}
