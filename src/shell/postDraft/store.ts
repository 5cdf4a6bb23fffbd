import { createAccountStore } from '@/core/accountStore';
import { untilChecked } from '@/core/session/untilChecked';
import { getActiveViewerScope } from '@/core/session/viewer';
import { lifecycle } from '@/native/lifecycle';

import { dropFile, findFiles, keepFile, readDrafts, writeDrafts, type Drafts, type PostDraft } from './device';

export const emptyDraft: PostDraft = { caption: '', attachments: [], showMap: true, showSplits: true };

interface PostDraftActions {
  /** Brings back what the device has kept. Never rejects. */
  load(): Promise<void>;
  change(subject: string, change: (draft: PostDraft) => Partial<PostDraft>): void;
  /** It was posted or discarded. */
  forget(subject: string): void;
  /** Writes what has changed since the last time. */
  keep(): void;
}

/** Often enough that a crash costs no more than a word. */
const PAUSE_MS = 500;
/** Not every run that somebody wrote about is shared in the end. */
const MOST_DRAFTS = 5;

const isUntouched = ({ attachments, caption, showMap, showSplits }: PostDraft) =>
  caption === '' && attachments.length === 0 && showMap && showSplits;

const filesOf = (drafts: Drafts) => Object.values(drafts).flatMap(({ attachments }) => attachments);

/** Unfinished posts outlive their screens, and the app. */
export const usePostDrafts = createAccountStore<{ drafts: Drafts }, PostDraftActions>(
  { drafts: {} },
  ({ get, set, isCurrent }) => {
    let reading: Promise<void> | undefined;
    let timer: ReturnType<typeof setTimeout> | undefined;

    const read = async () => {
      try {
        await untilChecked();
        const kept = await readDrafts();
        if (kept?.viewer !== getActiveViewerScope()) return;
        const found: [string, PostDraft][] = [];
        for (const [subject, draft] of Object.entries(kept.drafts)) {
          found.push([subject, { ...draft, attachments: await findFiles(draft.attachments) }]);
        }
        // What has been written meanwhile stays.
        set(({ drafts }) => ({ drafts: { ...Object.fromEntries(found), ...drafts } }));
      } catch (error) {
        console.warn('What was being written for the feed could not be read', error);
      }
    };

    const keep = () => {
      if (timer === undefined || !isCurrent()) return;
      clearTimeout(timer);
      timer = undefined;
      writeDrafts(get().drafts);
    };

    const put = (subject: string, draft: PostDraft) => {
      const { drafts: before } = get();
      const others = Object.entries(before).filter(([name]) => name !== subject);
      const all = isUntouched(draft) ? others : [...others, [subject, draft] as const];
      const drafts: Drafts = Object.fromEntries(all.slice(-MOST_DRAFTS));
      set({ drafts });
      const [had, has] = [filesOf(before), filesOf(drafts)];
      for (const item of has) if (!had.includes(item)) void keepFile(item);
      for (const item of had) if (!has.includes(item)) void dropFile(item);
      timer ??= setTimeout(keep, PAUSE_MS);
      // What was posted must not come back.
      if (!(subject in drafts)) keep();
    };

    return {
      load: () => (reading ??= read()),
      change(subject, change) {
        const draft = get().drafts[subject] ?? emptyDraft;
        put(subject, { ...draft, ...change(draft) });
      },
      forget: (subject) => put(subject, emptyDraft),
      keep,
    };
  },
);

lifecycle.subscribe((state) => {
  if (state !== 'active') usePostDrafts.getState().keep();
});
