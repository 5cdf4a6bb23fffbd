import { Refusal } from '../../refusal';

/** Wrong passwords in a row: nobody mistypes theirs more often, and offices share an address. */
const FREE = { account: 10, address: 100 };
const LONGEST_WAIT_MS = 30_000;
const FORGOTTEN_AFTER_MS = 15 * 60_000;

interface Guesses {
  wrong: number;
  openAt: number;
}

/**
 * Slows down whoever tries passwords: for one account and from one address, so that its owner can still sign in from
 * elsewhere, and for all accounts from that address.
 */
export class PasswordGuesses {
  private readonly known = new Map<string, Guesses>();

  /** Refuses a try that comes too early. It counts as wrong until the function that it gives says otherwise. */
  begin(account: string, address: string): () => void {
    // Not the time of day, which somebody may set back.
    const time = performance.now();
    for (const [key, { openAt }] of this.known) if (openAt + FORGOTTEN_AFTER_MS < time) this.known.delete(key);
    const counted = [
      { key: `${address} ${account}`, free: FREE.account },
      { key: address, free: FREE.address },
    ].map((one) => ({ ...one, ...(this.known.get(one.key) ?? { wrong: 0, openAt: time }) }));

    const seconds = Math.ceil((Math.max(...counted.map(({ openAt }) => openAt)) - time) / 1000);
    if (seconds > 0) throw new Refusal(429, `Too many wrong passwords. Try again in ${seconds} seconds.`);
    for (const { free, key, wrong } of counted) {
      const wait = wrong < free ? 0 : Math.min(LONGEST_WAIT_MS, 1000 * 2 ** (wrong - free));
      this.known.set(key, { wrong: wrong + 1, openAt: time + wait });
    }
    return () => {
      this.known.delete(counted[0]!.key);
      const { wrong } = this.known.get(address) ?? { wrong: 1 };
      this.known.set(address, { wrong: wrong - 1, openAt: time });
    };
  }
}
