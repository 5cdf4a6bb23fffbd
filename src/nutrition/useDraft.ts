import { useState } from 'react';

/** A form over what is saved: an answer that comes late fills only what nobody has touched. */
export function useDraft<Form extends object>(saved: Form) {
  const [typed, setTyped] = useState<Partial<Form>>({});
  return {
    form: { ...saved, ...typed },
    typed,
    change: (fields: Partial<Form>) => setTyped((before) => ({ ...before, ...fields })),
    /** Once this form is saved, or something else replaces it. What was typed since then stays. */
    letGo: (form: Form) =>
      setTyped((now) => {
        const names = Object.keys(now) as (keyof Form)[];
        return Object.fromEntries(
          names.filter((name) => now[name] !== form[name]).map((name) => [name, now[name]]),
        ) as Partial<Form>;
      }),
  };
}

export type Draft<Form extends object> = ReturnType<typeof useDraft<Form>>;
