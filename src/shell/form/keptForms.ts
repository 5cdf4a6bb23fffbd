// What is typed and chosen in every form of the app, from the first letter until it is saved.
import { createAccountStore } from '@/core/accountStore';
import { untilChecked } from '@/core/session/untilChecked';
import { registerViewerCache } from '@/core/session/viewerCaches';
import { keyValue } from '@/native/keyValue';

import { createKeptDrafts, forgetKept, type Drafts } from '../keptDrafts';

export interface Begun {
  /** Only what differs from how the form opens. */
  typed: Readonly<Record<string, unknown>>;
  /** It was begun on an earlier visit. */
  isBack: boolean;
}

/** By what the form is about. What was let go stays as null, so that no late answer of the device brings it back. */
type AllBegun = Drafts<Begun | null>;

interface KeptFormsActions {
  /** Brings back what the device has of a form. Never rejects. */
  load(form: string): Promise<void>;
  /** Nothing typed lets it go. */
  keep(form: string, subject: string, typed: Begun['typed']): void;
  /** The form closes, and what is in it waits for the next visit. */
  leave(form: string, subject: string): void;
}

const PREFIX = 'form.v1:';
/**
 * Not every note that somebody began to change is saved in the end. But what is written on a journey without reception
 * lies only here, so there is room for far more than anybody leaves behind.
 */
const MOST_SUBJECTS = 500;

const worthKeeping = (drafts: AllBegun): AllBegun =>
  Object.fromEntries(
    Object.entries(drafts)
      .filter(([, draft]) => draft)
      .slice(-MOST_SUBJECTS),
  );

/** What was typed since the form opened lies over what the device had. */
function join(found: AllBegun, now: AllBegun): AllBegun {
  const joined: Record<string, Begun | null> = {};
  for (const [subject, draft] of Object.entries(found)) joined[subject] = draft && { ...draft, isBack: true };
  for (const [subject, draft] of Object.entries(now)) {
    const before = joined[subject];
    joined[subject] = draft && before ? { typed: { ...before.typed, ...draft.typed }, isBack: true } : draft;
  }
  return joined;
}

export const useKeptForms = createAccountStore<{ forms: Readonly<Record<string, AllBegun>> }, KeptFormsActions>(
  { forms: {} },
  ({ get, set, isCurrent }) => {
    type Device = ReturnType<typeof createKeptDrafts<Begun | null>>;
    const devices = new Map<string, { device: Device; isRead: Promise<void> }>();

    const begunIn = (form: string) => get().forms[form] ?? {};
    const put = (form: string, drafts: AllBegun) => set({ forms: { ...get().forms, [form]: drafts } });

    const open = (form: string) => {
      const known = devices.get(form);
      if (known) return known;
      const device = createKeptDrafts<Begun | null>(PREFIX + form);
      device.follow((subject, draft) => {
        const { [subject]: _, ...others } = begunIn(form);
        if (isCurrent()) put(form, { ...others, [subject]: draft && { ...draft, isBack: true } });
      });
      const isRead = device.read().then((found) => put(form, join(found, begunIn(form))));
      const opened = { device, isRead };
      devices.set(form, opened);
      return opened;
    };

    return {
      load: (form) => open(form).isRead,
      keep(form, subject, typed) {
        const { [subject]: before, ...others } = begunIn(form);
        const isOver = Object.keys(typed).length === 0;
        put(form, { ...others, [subject]: isOver ? null : { typed, isBack: before?.isBack ?? false } });
        const { device, isRead } = open(form);
        void isRead.then(() => isCurrent() && device.keep(worthKeeping(begunIn(form)), subject));
      },
      leave(form, subject) {
        const draft = begunIn(form)[subject];
        if (draft) put(form, { ...begunIn(form), [subject]: { ...draft, isBack: true } });
      },
    };
  },
);

/** Brings back what the device has. Not before it is known whose it is: a change of viewer ends what began earlier. */
export async function loadForm(form: string): Promise<void> {
  await untilChecked();
  await useKeptForms.getState().load(form);
}

/** Where earlier versions kept two of them. */
const FORMER = ['runForm.v1', 'planWizard.v1'];

// All forms at once: none has to think of it.
registerViewerCache(() => forgetKept(async () => [...(await keyValue.listNames(PREFIX)), ...FORMER]));
