/** @jest-environment node */
import { runStory } from './simulation/run';

// The same stories each time, so that only a change of the code can fail.
// SEED=… tells another one, line by line. STORIES=… tells more of them than usual.
const SEED = process.env.SEED;
const STORIES = process.env.STORIES ?? 3000;

beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

async function tell(seed: number, log?: (line: string) => void): Promise<void> {
  const problems = await runStory(seed, log).catch((error: unknown) => [String(error)]);
  if (problems.length > 0) throw new Error(`Run it again with SEED=${seed}\n${problems.join('\n')}`);
}

it('loses nothing and sends nothing twice, whatever happens', async () => {
  if (SEED) return tell(Number(SEED), (line) => process.stdout.write(`${line}\n`));
  const first = 1;
  for (let seed = first; seed < first + Number(STORIES); seed++) await tell(seed);
}, 600_000);
