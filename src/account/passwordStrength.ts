/*
 * Rates a password for display by its length and its mix of characters.
 */
import { passwordColor } from '@/shell/theme';

export const SHORTEST_PASSWORD = 8;
const LONG_PASSWORD = 12;

export interface PasswordStrength {
  label: string;
  /** From 0 to 1. */
  ratio: number;
  color: (typeof passwordColor)[keyof typeof passwordColor];
}

/**
 * Indexed by the number of merits, 0 to 4, so a fifth merit would need a sixth level.
 */
const LEVELS: PasswordStrength[] = [
  { label: 'Weak', ratio: 0.2, color: passwordColor.weak },
  { label: 'Okay', ratio: 0.4, color: passwordColor.okay },
  { label: 'Good', ratio: 0.6, color: passwordColor.good },
  { label: 'Strong', ratio: 0.8, color: passwordColor.strong },
  { label: 'Strong', ratio: 1, color: passwordColor.strong },
];

/** Only informs: every password of eight characters is accepted. */
export function passwordStrength(password: string): PasswordStrength {
  const tooShort: PasswordStrength = { label: 'Too short', ratio: 0.2, color: passwordColor.tooShort };
  // An empty field gets no label and an empty bar.
  if (password === '') return { ...tooShort, label: '', ratio: 0 };
  if (password.length < SHORTEST_PASSWORD) return tooShort;
  // One point each. "Passw0rd" has mixed case and a digit but neither 12 characters nor a special
  // one: two merits, so "Good" at 0.6.
  const merits = [
    password.length >= LONG_PASSWORD,
    /[A-Z]/.test(password) && /[a-z]/.test(password),
    /[0-9]/.test(password),
    /[^A-Za-z0-9]/.test(password),
  ];
  return LEVELS[merits.filter(Boolean).length] ?? tooShort;
}
