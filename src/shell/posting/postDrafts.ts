import { createAccountStore } from '@/core/accountStore';
import { inTurn } from '@/core/inTurn';
import { rememberViewer } from '@/core/session/viewer';

import type { Drafts } from '../keptDrafts';
import { dropFile, findFiles, fromCopies, keepFile, keptPosts, type PostDraft } from './keptPosts';

export const emptyDraft: PostDraft = { caption: '', attachments: [], showMap: true, showSplits: true };

interface PostDraftActions {
  /** Brings back what the device has kept. */
  load(): Promise<void>;
  change(subject: string, change: (draft: PostDraft) => Partial<PostDraft>): void;
  /** It was posted or discarded. */
  forget(subject: string): void;
}

/** Not every run that somebody wrote about is shared in the end. */
const MOST_DRAFTS = 5;

const isUntouched = ({ attachments, caption, showMap, showSplits }: PostDraft) =>
  caption === '' && attachments.length === 0 && showMap && showSplits;

const filesOf = (drafts: Drafts<PostDraft>) => Object.values(drafts).flatMap(({ attachments }) => attachments);

/** Unfinished posts outlive their screens, and the app. */
export const usePostDrafts = createAccountStore<{ drafts: Drafts<PostDraft> }, PostDraftActions>(
  { drafts: {} },
  ({ get, set }) => {
    let reading: Promise<void> | undefined;
    const read = async () => {
      const found: [string, PostDraft][] = [];
      for (const [subject, draft] of Object.entries(await keptPosts.read())) {
        found.push([subject, { ...draft, attachments: await findFiles(draft.attachments) }]);
      }
      // What has been written meanwhile stays.
      set(({ drafts }) => ({ drafts: { ...Object.fromEntries(found), ...drafts } }));
    };

    const put = (subject: string, draft: PostDraft) => {
      const { drafts: before } = get();
      const others = Object.entries(before).filter(([name]) => name !== subject);
      const all = isUntouched(draft) ? others : [...others, [subject, draft] as const];
      const drafts: Drafts<PostDraft> = Object.fromEntries(all.slice(-MOST_DRAFTS));
      set({ drafts });
      const [had, has] = [filesOf(before), filesOf(drafts)];
      for (const item of has) if (!had.includes(item)) void keepFile(item);
      for (const item of had) if (!has.includes(item)) void dropFile(item);
      keptPosts.keep(drafts, subject);
    };

    return {
      load: () => (reading ??= read()),
      change(subject, change) {
        const draft = get().drafts[subject] ?? emptyDraft;
        put(subject, { ...draft, ...change(draft) });
      },
      forget: (subject) => put(subject, emptyDraft),
    };
  },
);

keptPosts.follow((subject, draft) => {
  const isSameViewer = rememberViewer();
  void inTurn('heard-posts', async () => {
    const heard = draft && { ...draft, attachments: await fromCopies(draft.attachments) };
    if (!isSameViewer()) return;
    usePostDrafts.setState(({ drafts: { [subject]: _, ...others } }) => ({
      drafts: heard ? { ...others, [subject]: heard } : others,
    }));
  });
});
