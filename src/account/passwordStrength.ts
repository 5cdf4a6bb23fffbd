import type { Ink } from '@/shell/widgets/ink';

export const SHORTEST_PASSWORD = 8;
const LONG_PASSWORD = 12;

export interface PasswordStrength {
  label: string;
  /** From 0 to 1. */
  ratio: number;
  color: Ink;
}

const LEVELS: PasswordStrength[] = [
  { label: 'Weak', ratio: 0.2, color: '#ff9f43' },
  { label: 'Okay', ratio: 0.4, color: 'warn' },
  { label: 'Good', ratio: 0.6, color: 'accentDim' },
  { label: 'Strong', ratio: 0.8, color: 'accent' },
  { label: 'Strong', ratio: 1, color: 'accent' },
];

/** Only informs: every password of eight characters is accepted. */
export function passwordStrength(password: string): PasswordStrength {
  const tooShort: PasswordStrength = { label: 'Too short', ratio: 0.2, color: '#ff6b6b' };
  if (password === '') return { ...tooShort, label: '', ratio: 0 };
  if (password.length < SHORTEST_PASSWORD) return tooShort;
  const merits = [
    password.length >= LONG_PASSWORD,
    /[A-Z]/.test(password) && /[a-z]/.test(password),
    /[0-9]/.test(password),
    /[^A-Za-z0-9]/.test(password),
  ];
  return LEVELS[merits.filter(Boolean).length] ?? tooShort;
}
