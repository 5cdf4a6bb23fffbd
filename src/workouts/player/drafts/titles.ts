import { isStartedDraft } from '../entries';
import { openPlayers } from '../openPlayers';
import type { Player } from '../state';
import { draftTitle, isDraft, isTyping, materializeDraftExercise } from './creation';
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

/** Ends the typing, and gives what was typed. */
function takeTyped(player: Player, key: string): string {
  const { titleEdit, set } = player.getState();
  if (titleEdit?.key !== key) return '';
  stayAtTitle(player);
  set({ titleEdit: null });
  return titleEdit.text;
}

/** Saves the title that is being typed, or that a draft has been given before. */
export function saveTitle(player: Player, key: string): void {
  const text = takeTyped(player, key);
  if (isDraft(player, key)) void persistDraftFromTitle(player, key);
  else persistExistingTitle(player, key, text);
}

/** Before the player is left: makes exercises of all drafts that hold something. False when the viewer is asked about one. */
export async function leaveTitle(player: Player): Promise<boolean> {
  const { titleEdit, entries, closeDialog } = player.getState();
  if (titleEdit) persistExistingTitle(player, titleEdit.key, takeTyped(player, titleEdit.key));
  for (const { key } of entries.filter(isStartedDraft)) {
    if (!draftTitle(player, key)) materializeDraftExercise(player, key);
    else if (!(await persistDraftFromTitle(player, key)) && openPlayers.has(player)) {
      // The celebration makes room for the question.
      closeDialog();
      return false;
    }
  }
  return true;
}
