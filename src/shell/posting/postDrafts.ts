import { createAccountStore } from '@/core/accountStore';
import { inTurn } from '@/core/inTurn';
import { rememberViewer } from '@/core/session/viewer';

import type { Drafts } from '../keptDrafts';
import { MOST_ATTACHMENTS } from './attachments';
import { cutCaption } from './caption';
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

/** Somebody who types on at once, before the device has given what they had written, loses neither. */
const join = (before: PostDraft = emptyDraft, now: PostDraft): PostDraft => ({
  ...now,
  caption: cutCaption([before.caption, now.caption].filter(Boolean).join('\n')),
  attachments: [...before.attachments, ...now.attachments].slice(0, MOST_ATTACHMENTS),
});

const filesOf = (drafts: Drafts<PostDraft>) => Object.values(drafts).flatMap(({ attachments }) => attachments);

/** Unfinished posts outlive their screens, and the app. */
export const usePostDrafts = createAccountStore<{ drafts: Drafts<PostDraft> }, PostDraftActions>(
  { drafts: {} },
  ({ get, set, isCurrent }) => {
    let reading: Promise<void> | undefined;
    /** What was written here while the device is asked for what it has. */
    let begun: Set<string> | undefined;
    const read = async () => {
      const found: Record<string, PostDraft> = {};
      const since = (begun = new Set());
      try {
        for (const [subject, draft] of Object.entries(await keptPosts.read())) {
          found[subject] = { ...draft, attachments: await findFiles(draft.attachments) };
        }
      } finally {
        begun = undefined;
      }
      const { drafts: now } = get();
      const drafts = { ...found, ...now };
      for (const subject of since) if (now[subject]) drafts[subject] = join(found[subject], now[subject]);
      set({ drafts });
      if (isCurrent()) for (const subject of since) keptPosts.keep(drafts, subject);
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
      // It would lie over what the device has yet to give.
      if (begun) begun.add(subject);
      else keptPosts.keep(drafts, subject);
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
