import { useEffect, useMemo, useState } from 'react';

import type { Drafts } from '../keptDrafts';
import { loadForm, useKeptForms } from './keptForms';

export interface Form<Fields extends object> {
  /** What the fields show. */
  form: Fields;
  /** Only what somebody has typed or chosen. */
  typed: Partial<Fields>;
  change(fields: Partial<Fields> | ((form: Fields) => Partial<Fields>)): void;
  /**
   * It was saved, or something else replaces it: the form opens anew. Given what was saved, whatever was typed since then
   * stays.
   */
  letGo(saved?: Fields): void;
  /** It was saved and closes: until it has gone, it shows what was saved. */
  finish(): void;
  /** Something in it was typed on an earlier visit: `DraftNote` says so. */
  isBack: boolean;
}

/**
 * The fields of a form. What is typed lies over `opening`, so that an answer that comes late fills only what nobody has
 * touched. It stays until it is saved or discarded, or the person signs out: after Back, a reload and a failed save as
 * well. `subject` tells apart what several forms of one `name` are about. Passwords, codes and searches are kept with
 * `useState`; any other field that is says why.
 */
export function useForm<Fields extends object>(name: string, opening: Fields, subject = ''): Form<Fields> {
  const begun = useKeptForms(({ forms }) => forms[name]?.[subject]);
  const { keep, leave } = useKeptForms.getState();
  useEffect(() => {
    void loadForm(name);
    return () => leave(name, subject);
  }, [name, subject, leave]);

  const [finished, setFinished] = useState<Fields | null>(null);
  const typed = (begun?.typed ?? {}) as Partial<Fields>;
  const form = finished ?? { ...opening, ...typed };
  const typedNow = () => (useKeptForms.getState().forms[name]?.[subject]?.typed ?? {}) as Partial<Fields>;
  const put = (fields: Partial<Fields>) => keep(name, subject, fields as Record<string, unknown>);
  return {
    form,
    typed,
    change(fields) {
      const before = typedNow();
      setFinished(null);
      put({ ...before, ...(typeof fields === 'function' ? fields({ ...opening, ...before }) : fields) });
    },
    letGo(saved) {
      const left = Object.entries(typedNow()).filter(
        ([field, value]) => saved && saved[field as keyof Fields] !== value,
      );
      put(Object.fromEntries(left) as Partial<Fields>);
    },
    finish() {
      setFinished(form);
      put({});
    },
    isBack: begun?.isBack ?? false,
  };
}

const NONE: Drafts<never> = {};

/** What is typed in the forms of one `name` and not saved, by what they are about. */
export function useBegun<Fields extends object>(name: string): Drafts<Partial<Fields>> {
  const forms = useKeptForms(({ forms: all }) => all[name]);
  useEffect(() => void loadForm(name), [name]);
  return useMemo(() => {
    const begun = Object.entries(forms ?? NONE).flatMap(([subject, draft]) => (draft ? [[subject, draft.typed]] : []));
    return Object.fromEntries(begun) as Drafts<Partial<Fields>>;
  }, [forms]);
}
