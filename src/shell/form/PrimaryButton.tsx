/*
 * Gives the shared button in its large, stretched form; callers can't override either.
 */
import { Button } from '../widgets/Button';

export interface PrimaryButtonProps {
  label: string;
  onPress(): void;
  loading?: boolean;
  disabled?: boolean;
}

export function PrimaryButton({ loading, ...button }: PrimaryButtonProps) {
  return <Button {...button} size="large" stretch busy={loading} />;
}
