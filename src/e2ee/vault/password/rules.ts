// What makes a recovery password: whoever has it can read all messages, and nothing but its strength protects it.

export const RECOVERY_PASSWORD_MIN_LENGTH = 8;
export const RECOVERY_PASSWORD_MAX_LENGTH = 256;
export const RECOVERY_PASSWORD_MIN_GUESSES = 1e12;
const SUGGESTION_ATTEMPTS = 8;

/** Too close to hand for a password of this app. */
export const PRODUCT_WORDS = ['Kavel'];

export interface RecoveryPasswordAssessment {
  normalizedPassword: string;
  /** 0 to 4. */
  score: number;
  guesses: number;
  strong: boolean;
  /** One sentence for the person. */
  feedback: string;
}

const loadDictionary = () => import('./dictionary');

/** The same text typed on another keyboard is the same password. Lengths count characters as people see them. */
function normalize(value: unknown): { text: string; length: number } {
  if (typeof value !== 'string') throw new Error('Recovery password is invalid.');
  const text = value.normalize('NFKC');
  return { text, length: [...text].length };
}

/** For a password that exists already, and may be older than today's rules. */
export function normalizeRecoveryPassphrase(value: unknown): string {
  const { text, length } = normalize(value);
  if (length < 1 || length > RECOVERY_PASSWORD_MAX_LENGTH) throw new Error('Recovery password is invalid.');
  return text;
}

/** For a new one; throws with a sentence for the person. */
export function validateRecoveryPassphrase(value: unknown): string {
  const { text, length } = normalize(value);
  if (length < RECOVERY_PASSWORD_MIN_LENGTH) {
    throw new Error(`Use at least ${RECOVERY_PASSWORD_MIN_LENGTH} characters for your recovery password.`);
  }
  if (length > RECOVERY_PASSWORD_MAX_LENGTH) {
    throw new Error(`Use no more than ${RECOVERY_PASSWORD_MAX_LENGTH} characters for your recovery password.`);
  }
  return text;
}

interface Person {
  username?: string | null;
  email?: string | null;
  firstName?: string | null;
  lastName?: string | null;
}

/** What somebody who knows the person would try first. */
export function recoveryPasswordPersonalInputs({ username, email, firstName, lastName }: Person): string[] {
  const [first, last, address] = [firstName, lastName, email].map((text) => (text ?? '').trim()) as [
    string,
    string,
    string,
  ];
  const candidates = [
    ...PRODUCT_WORDS,
    username ?? '',
    address,
    address.split('@')[0]!,
    first,
    last,
    `${first} ${last}`,
    first + last,
  ];
  const kept = new Map<string, string>();
  for (const candidate of candidates.map((text) => text.trim())) {
    const name = candidate.toLocaleLowerCase();
    if (candidate.length >= 2 && !kept.has(name)) kept.set(name, candidate);
  }
  return [...kept.values()];
}

/** Rejects only when the estimator can't be loaded. */
export async function assessRecoveryPassword(
  password: unknown,
  personalInputs: readonly string[] = [],
): Promise<RecoveryPasswordAssessment> {
  let normalizedPassword;
  try {
    normalizedPassword = validateRecoveryPassphrase(password);
  } catch (error) {
    const text = typeof password === 'string' ? password.normalize('NFKC') : '';
    return { normalizedPassword: text, score: 0, guesses: 0, strong: false, feedback: (error as Error).message };
  }
  const { assessRecoveryPasswordWithDictionary } = await loadDictionary();
  const { score, guesses, feedback } = assessRecoveryPasswordWithDictionary(normalizedPassword, personalInputs);
  const strong = score === 4 && guesses >= RECOVERY_PASSWORD_MIN_GUESSES;
  return { normalizedPassword, score, guesses, strong, feedback: strong ? 'Strong recovery password.' : feedback };
}

/** The password as it is to be used; rejects with what to do better. */
export async function assertStrongRecoveryPassword(
  password: unknown,
  personalInputs: readonly string[] = [],
): Promise<string> {
  const { strong, normalizedPassword, feedback } = await assessRecoveryPassword(password, personalInputs);
  if (!strong) throw new Error(feedback || 'Choose a stronger recovery password.');
  return normalizedPassword;
}

/** Five words that were never together before. */
export async function generateSuggestedRecoveryPassword(): Promise<string> {
  const { generateFiveWordRecoveryPassword } = await loadDictionary();
  for (let attempt = 0; attempt < SUGGESTION_ATTEMPTS; attempt += 1) {
    const candidate = generateFiveWordRecoveryPassword();
    if ((await assessRecoveryPassword(candidate, PRODUCT_WORDS)).strong) return candidate;
  }
  throw new Error('Could not generate a strong password. Try again.');
}
