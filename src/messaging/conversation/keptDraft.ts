// What stands in the field of a conversation outlives the app: it lies on the device, sealed like the messages themselves.
import { rememberViewer, scopeOfViewer } from '@/core/session/viewer';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import type { SealedLocalRecord } from '@/e2ee/device/sealing';
import { keyValue } from '@/native/keyValue';
import { lifecycle } from '@/native/lifecycle';
import { forgetKept } from '@/shell/keptDrafts';

import { openAttachmentCopy } from '../outbox/files';
import type { KeptAttachment } from '../outbox/records';
import { draftOf, emptyDraft, useDraftStore, type Draft } from './drafts';

const PREFIX = '@kavel-message-draft-v1:';
const sealedAs = (conversationId: string) => `draft:${conversationId}`;

/** Often enough that a crash costs no more than a word. */
const PAUSE_MS = 500;

const isBlank = ({ attachment, replyTo, text }: Draft) => !text && !attachment && !replyTo;

/** In the page's last moments they are written to a place that no list tells of. */
const written = new Set<string>();

/** Only a photo of which there is a sealed copy can be opened again. */
async function openPhoto(userId: number, photo: KeptAttachment | null): Promise<KeptAttachment | null> {
  if (!photo?.kept?.copy.localEncryptedNonce) return null;
  const { clientMessageId, copy } = photo.kept;
  return openAttachmentCopy(userId, clientMessageId, copy).then(
    (uri) => ({ ...photo, uri }),
    () => null,
  );
}

async function readDraft(name: string, conversationId: string, userId: number): Promise<Draft | null> {
  const stored = await keyValue.getItem(name);
  if (!stored) return null;
  const sealed = JSON.parse(stored) as SealedLocalRecord;
  const opened = await messageE2eeCoordinator.openMessageLocalRecord(userId, sealedAs(conversationId), sealed);
  const draft = { ...emptyDraft, ...(opened as Partial<Draft>) };
  return { ...draft, attachment: await openPhoto(userId, draft.attachment) };
}

/**
 * By name, each as long as its writer is signed in: what somebody has sent or chosen may leave or reach the draft a moment
 * after they have left the screen.
 */
const keepers = new Map<string, { keep(): void; isSameViewer(): boolean }>();

/** Brings back what was being written there, and keeps what is written from now on. Call what it gives on leaving. */
export function keepDraft(conversationId: string, userId: number): () => void {
  const name = `${PREFIX}${userId}:${conversationId}`;
  const known = keepers.get(name);
  if (known?.isSameViewer()) return known.keep;

  const isSameViewer = rememberViewer();
  const isUntouched = () => isSameViewer() && isBlank(draftOf(conversationId));
  let seal: ((id: string, value: unknown) => SealedLocalRecord) | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isChanged = false;

  function keep(): void {
    clearTimeout(timer);
    timer = undefined;
    if (!isChanged || !seal || !isSameViewer()) return;
    isChanged = false;
    const draft = draftOf(conversationId);
    written.add(name);
    // At once, as the page may be about to go. A text that was sent must not come back either, in no tab.
    keyValue.setItemAtOnce(name, isBlank(draft) ? '' : JSON.stringify(seal(sealedAs(conversationId), draft)));
    if (isBlank(draft)) keyValue.setItem(name, '').catch(() => {});
  }

  async function open(): Promise<void> {
    try {
      const draft = await readDraft(name, conversationId, userId);
      if (draft && isUntouched()) useDraftStore.getState().changeDraft(conversationId, draft);
    } catch (error) {
      console.warn('[messages] What was being written could not be opened.', error);
    }
    seal = await messageE2eeCoordinator.openMessageLocalSealer(userId);
    keep();
  }

  function stop(): void {
    stopListening();
    stopFollowing();
    if (keepers.get(name) === keeper) keepers.delete(name);
  }

  const stopListening = useDraftStore.subscribe(({ drafts }, { drafts: before }) => {
    if (!isSameViewer()) return stop();
    if (drafts[conversationId] === before[conversationId]) return;
    isChanged = true;
    if (isBlank(draftOf(conversationId))) keep();
    else timer ??= setTimeout(keep, PAUSE_MS);
  });
  const stopFollowing = lifecycle.subscribe((state) => state !== 'active' && keep());
  const keeper = { keep, isSameViewer };
  keepers.set(name, keeper);
  open().catch((error: unknown) => {
    console.warn('[messages] What is being written can not be kept.', error);
    // The next visit tries again.
    stop();
  });
  return keep;
}

const ownerOf = async (name: string) => scopeOfViewer(name.slice(PREFIX.length).split(':')[0]);

/** For the end of a session. */
export const forgetKeptDrafts = (): Promise<unknown> =>
  Promise.all([forgetKept(async () => [...written], ownerOf), forgetKept(() => keyValue.listNames(PREFIX), ownerOf)]);
