/** @jest-environment node */
import { runStory } from './simulation/run';

const STORIES = Number(process.env.STORIES ?? 3000);

beforeAll(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

it('loses nothing and sends nothing twice, whatever happens', async () => {
  const first = Number(process.env.SEED ?? Date.now() % 1_000_000_000);
  const count = process.env.SEED ? 1 : STORIES;
  const log = process.env.SEED ? (line: string) => void process.stdout.write(`${line}\n`) : undefined;
  for (let seed = first; seed < first + count; seed++) {
    const problems = await runStory(seed, log).catch((error: unknown) => [String(error)]);
    if (problems.length > 0) throw new Error(`Run it again with SEED=${seed}\n${problems.join('\n')}`);
  }
});
