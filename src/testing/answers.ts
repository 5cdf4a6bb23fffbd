import { server } from '@/native/http/fake';
import { NoAnswerError, type HttpAnswer, type HttpRequest } from '@/native/http/types';

export const json = (body: unknown, status = 200): HttpAnswer => ({ status, body: JSON.stringify(body) });

/** For `server.answer`: the connection is lost. */
export const noAnswer = (): never => {
  throw new NoAnswerError('network');
};

interface WaitingRequest extends HttpRequest {
  answer(body: unknown, status?: number): void;
  /** The connection is lost. */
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
        lose: () => reject(new NoAnswerError('network')),
      });
    });
  return waiting;
}

/** Until everything that needs no answer is done. */
export const settle = (ms = 10): Promise<void> => new Promise((resolve) => setTimeout(resolve, ms));
