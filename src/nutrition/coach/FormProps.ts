/*
 * Carries a form together with a callback that takes partial changes.
 */
import type { CoachForm } from './form';

export interface FormProps {
  form: CoachForm;
  change(fields: Partial<CoachForm>): void;
}
