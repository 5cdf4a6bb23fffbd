import { isAtWork } from '@/native/atWork';
import { server } from '@/native/http/fake';
import { NoAnswerError, type HttpAnswer, type HttpRequest } from '@/native/http/types';

export const json = (body: unknown, status = 200): HttpAnswer => ({ status, body: JSON.stringify(body) });

/** For `server.answer`: the connection is lost. */
export const noAnswer = (): never => {
  throw new NoAnswerError('network');
};

/** For `server.answer`: nobody answers in time. Nothing is asked again by itself after that. */
export const noAnswerInTime = (): never => {
  throw new NoAnswerError('timeout');
};

interface WaitingRequest extends HttpRequest {
  answer(body: unknown, status?: number): void;
  /** Nobody answers in time. */
  lose(): void;
}

/** From now on requests wait until the test answers them: `const waiting = answerLater(); …; waiting[0]!.answer({})`. */
export function answerLater(): WaitingRequest[] {
  const waiting: WaitingRequest[] = [];
  server.answer = (request) =>
    new Promise((resolve, reject) => {
      waiting.push({
        ...request,
        answer: (body, status) => resolve(json(body, status)),
        lose: () => reject(new NoAnswerError('timeout')),
      });
    });
  return waiting;
}

/** Until everything that needs no answer is done, but at least so long. */
export async function settle(ms = 10): Promise<void> {
  const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
  do {
    do await wait(ms);
    while (isAtWork());
    // What is done may lead to more.
    await wait(1);
  } while (isAtWork());
}
