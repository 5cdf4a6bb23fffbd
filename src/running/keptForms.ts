import { useEffect, useRef, useState } from 'react';

import { localToday, type LocalDate } from '@/core/localDate';
import { createKeptDrafts } from '@/shell/keptDrafts';

import type { RunForm } from './logging/runForm';
import type { WizardAnswers } from './planSetup/wizard/answers';

interface Typed<Form> {
  typed: Partial<Form>;
  on: LocalDate;
}

const createKeptForm = <Form extends object>(name: string) => createKeptDrafts<Typed<Form>>(name);
type KeptForm<Form extends object> = ReturnType<typeof createKeptForm<Form>>;

/** Where the device keeps what is typed. `startup` lets it go with the sign-out. */
export const keptRunForm = createKeptForm<RunForm>('runForm.v1');
export const keptWizard = createKeptForm<WizardAnswers & { step: 1 | 2 | 3 }>('planWizard.v1');

/**
 * What is typed and chosen in a form, laid over how it opens. It outlives a reload, and an app that the phone has closed
 * during a call; whoever leaves the screen lets it go. `subject` is what the form is about.
 */
export function useKeptForm<Form extends object>(kept: KeptForm<Form>, subject: string, opening: Form) {
  const [typed, setTyped] = useState<Partial<Form>>({});
  const latest = useRef<Partial<Form>>({});

  useEffect(() => {
    let isOpen = true;
    void kept.read().then(({ [subject]: draft }) => {
      // Yesterday's run isn't today's.
      if (!isOpen || draft?.on !== localToday()) return;
      latest.current = { ...draft.typed, ...latest.current };
      setTyped(latest.current);
    });
    return () => {
      isOpen = false;
      if (Object.keys(latest.current).length > 0) kept.keep({}, true);
    };
  }, [kept, subject]);

  return {
    form: { ...opening, ...typed },
    change(next: Partial<Form>): void {
      latest.current = { ...latest.current, ...next };
      setTyped(latest.current);
      kept.keep({ [subject]: { typed: latest.current, on: localToday() } }, false);
    },
    /** What was saved must not come back. */
    forget: () => kept.keep({}, true),
  };
}
