import { appAlert } from '@/shell/dialog/appAlert';

import { isStartedDraft } from '../entries';
import { openPlayers } from '../openPlayers';
import { keepOnDevice } from '../saving';
import type { Player } from '../state';
import {
  draftTitle,
  ensureMaterialized,
  isBecomingExercise,
  isDraft,
  isTyping,
  NEW_TITLE,
  waitsForReception,
  whenIdle,
} from './creation';
import { persistDraftFromTitle } from './draftTitles';
import { persistExistingTitle, shownTitle } from './rename';

/** A field that loses the focus may only pass it on to something else that belongs to the title. */
const LEAVING_MS = 150;
const leaving = new WeakMap<Player, ReturnType<typeof setTimeout>>();

/** The focus is at the title again, or still. */
export const stayAtTitle = (player: Player): void => clearTimeout(leaving.get(player));

/** The focus has gone from the title of this entry. By the time it is saved, another one may be the current one. */
export function leaveField(player: Player, key: string): void {
  if (!isTyping(player, key)) return;
  stayAtTitle(player);
  leaving.set(
    player,
    setTimeout(() => saveTitle(player, key), LEAVING_MS),
  );
}

export function editTitle(player: Player, key: string): void {
  const { titleEdit, set } = player.getState();
  if (titleEdit?.key === key) return stayAtTitle(player);
  if (titleEdit) saveTitle(player, titleEdit.key);
  set({ titleEdit: { key, text: shownTitle(player, key) } });
}

export function typeTitle(player: Player, key: string, text: string): void {
  const { set, setDraftTitle } = player.getState();
  set({ titleEdit: { key, text } });
  setDraftTitle(key, text);
}

/** Saves the title that is being typed, or that a draft has been given before. */
export function saveTitle(player: Player, key: string): void {
  const { titleEdit, set } = player.getState();
  const text = titleEdit?.key === key ? titleEdit.text : '';
  if (isTyping(player, key)) {
    stayAtTitle(player);
    set({ titleEdit: null });
  }
  if (isDraft(player, key)) void persistDraftFromTitle(player, key);
  else persistExistingTitle(player, key, text);
}

const askToLeave = (title: string) =>
  new Promise<boolean>((resolve) =>
    appAlert(`“${title}” is not saved`, 'It could not be created. Leave the workout without it?', [
      { text: 'Stay', style: 'cancel', onPress: () => resolve(false) },
      { text: 'Leave', style: 'destructive', onPress: () => resolve(true) },
    ]),
  );

/** A draft that holds nothing is left behind. */
function isWorthSaving(player: Player, key: string): boolean {
  const entry = player.getState().entryOf(key);
  return entry !== undefined && isStartedDraft(entry);
}

/**
 * Before the player is left: saves every title, and whatever else a draft holds. Without reception that has time. False when
 * the player has to stay.
 */
export async function leaveTitle(player: Player): Promise<boolean> {
  const { titleEdit, entries, set } = player.getState();
  if (titleEdit) saveTitle(player, titleEdit.key);
  for (const { key } of entries.filter((entry) => entry.isDraft)) {
    const isBeingSaved = isBecomingExercise(player, key);
    await whenIdle(player);
    if (!isBeingSaved && isWorthSaving(player, key)) {
      await (draftTitle(player, key) ? persistDraftFromTitle(player, key) : ensureMaterialized(player, key));
    }
    if (!isWorthSaving(player, key) || !openPlayers.has(player) || waitsForReception(key)) continue;
    // The celebration makes room for the question.
    player.getState().closeDialog();
    if (player.getState().existing?.key === key) return false;
    set({ saveError: null });
    if (!(await askToLeave(draftTitle(player, key) || NEW_TITLE))) return false;
    player.getState().emptyDrafts();
    keepOnDevice(player);
  }
  return true;
}
