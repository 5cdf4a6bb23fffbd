import { ApiRequestError, SessionFailure } from '../../api/apiRequest';
import type { ViewerScope } from '../../session/viewer';
import type { Random, Time } from './time';

/** Longer than the queue waits for an action without a file. */
const LONGEST_WORK_MS = 240_000;

export interface Action {
  /** Counts up with every action of a story. */
  number: number;
  target: string;
  value: unknown;
}

/** What may happen to a request, besides a good answer. */
export type Trouble = 'none' | 'silence' | 'lostAnswers' | 'hanging' | 'busy' | 'sessionEnded';

/** Some texts are never accepted. */
export const isRefused = ({ number, target }: Pick<Action, 'number' | 'target'>): boolean =>
  number % 7 === 0 && !target.startsWith('like');

/** What the server has, and how it and the connection behave. */
export function createServer(time: Time, random: Random) {
  const values = new Map<string, unknown>();
  const busyAnswers = new Map<number, number>();
  /** Actions of whose success the app has heard, and how many apps had ended by then. */
  const answered = new Map<number, number>();
  const server = {
    trouble: 'none' as Trouble,
    /** Whose tokens the device holds. */
    session: 'anonymous' as ViewerScope,
    /** Each of them may have taken the knowledge of an answer with it. */
    endedApps: 0,
    cancelled: new Set<number>(),
    /** Targets of actions that the app may give up although the server has done them. */
    unclear: new Set<string>(),
    problems: [] as string[],
    valueOf: (viewer: ViewerScope, target: string): unknown =>
      values.get(`${viewer} ${target}`) ?? (target.startsWith('like') ? false : undefined),

    async send(viewer: ViewerScope, action: Action): Promise<unknown> {
      const { number, target, value } = action;
      const { trouble } = server;
      if (answered.get(number) === server.endedApps) server.problems.push(`action ${number} was sent twice`);
      if (server.cancelled.has(number)) server.problems.push(`action ${number} was sent after it was cancelled`);
      // Less than anybody needs for their next tap.
      await time.wait(2);
      const refuse = (status: number) => {
        time.log(`  ${status} for action ${number}`);
        return new ApiRequestError(`Request failed with status code ${status}`, { status, data: null });
      };
      const beBusy = (status: number) => {
        const count = (busyAnswers.get(number) ?? 0) + 1;
        busyAnswers.set(number, count);
        // Two of them end an action that silence has brought to six attempts.
        if (count >= 2) server.unclear.add(`${viewer} ${target}`);
        return refuse(status);
      };
      if (server.session !== viewer || (trouble === 'sessionEnded' && random.chance(0.8))) {
        throw new SessionFailure('The signed-in account has changed.');
      }
      if (trouble === 'silence') throw new ApiRequestError('Network Error');
      if (trouble === 'hanging' && random.chance(0.5)) return new Promise(() => {});
      if (isRefused(action)) throw refuse(400);
      if (trouble === 'busy' && random.chance(0.7)) throw beBusy(503);

      time.log(`  ${viewer} ${target} is ${value} by action ${number}`);
      values.set(`${viewer} ${target}`, value);
      if (trouble === 'lostAnswers' && random.chance(0.6)) throw new ApiRequestError('Network Error');
      if (trouble === 'busy') throw beBusy(502);
      await time.wait(trouble === 'hanging' ? random.between(0, LONGEST_WORK_MS) : random.between(1, 300));
      return value;
    },
    /** The app has heard of its success. */
    noteAnswer(number: number): void {
      time.log(`  action ${number} was answered`);
      answered.set(number, server.endedApps);
    },
  };
  return server;
}
export type Server = ReturnType<typeof createServer>;
