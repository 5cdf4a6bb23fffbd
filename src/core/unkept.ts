import { createAccountStore } from './accountStore';

/**
 * Subjects of which something that the viewer made lives only in memory, because the device has no room for it. As long as
 * there is one, a banner asks to keep the app open. The offline queue says the same of itself in `queue/state.ts`.
 */
export const useUnkept = createAccountStore<{ subjects: readonly string[] }, object>({ subjects: [] }, () => ({}));

/** For the signed-in viewer. */
export function noteKept(subject: 'messages', isKept: boolean): void {
  const { subjects } = useUnkept.getState();
  if (subjects.includes(subject) !== isKept) return;
  useUnkept.setState({ subjects: isKept ? subjects.filter((one) => one !== subject) : [...subjects, subject] });
}
