import { localToday, type LocalDate } from '@/core/localDate';
import { readNumber, type TypedNumber } from '@/shell/form/typedNumber';

const AGE_MESSAGE = 'Age must be a whole number between 10 and 100.';

export const isValidAge = (age: unknown): age is number =>
  typeof age === 'number' && Number.isInteger(age) && age >= 10 && age <= 100;

/** An age as somebody types it; an empty field is none. */
export function readAge(typed: string): TypedNumber {
  const { value, problem } = readNumber(typed, { whole: true });
  const isFine = value === null ? problem === '' : isValidAge(value);
  return isFine ? { value, problem: '' } : { value: null, problem: AGE_MESSAGE };
}

/** People type their age; the profile keeps a day of birth. Today is as good a birthday as any. */
export function ageToDob(age: number): LocalDate {
  const [year, month, day] = localToday().split('-');
  const yearOfBirth = String(Number(year) - age).padStart(4, '0');
  const isLeapDay = month === '02' && day === '29';
  return `${yearOfBirth}-${month}-${isLeapDay && !exists(`${yearOfBirth}-02-29`) ? '28' : day}`;
}

/** Null for what is no day, or one that is still to come. */
export function dobToAge(dayOfBirth: string | null | undefined): number | null {
  const today = localToday();
  if (!dayOfBirth || !exists(dayOfBirth) || dayOfBirth > today) return null;
  const hadBirthday = today.slice(5) >= dayOfBirth.slice(5);
  return Number(today.slice(0, 4)) - Number(dayOfBirth.slice(0, 4)) - (hadBirthday ? 0 : 1);
}

function exists(day: string): boolean {
  const date = /^\d{4}-\d\d-\d\d$/.test(day) ? new Date(`${day}T00:00:00Z`) : null;
  return date !== null && !Number.isNaN(date.getTime()) && date.toISOString().startsWith(day);
}
