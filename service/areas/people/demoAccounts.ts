import type { Data } from '../../data';
import { hashPassword, isPassword } from '../auth/passwords';
import { people } from './records';

/** The demo accounts open with the password that this start was given, whatever an earlier one was given. */
export async function setDemoPassword(data: Data, password: string): Promise<void> {
  const all = data.table(people);
  await Promise.all(
    all
      .filter((person) => person.isDemoAccount)
      .map(async ({ id, passwordHash }) => {
        if (!(await isPassword(password, passwordHash))) all.update(id, { passwordHash: await hashPassword(password) });
      }),
  );
}
