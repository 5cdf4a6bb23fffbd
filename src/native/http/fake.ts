// Takes the facility's place in all unit tests.
import type { HttpAnswer, HttpRequest, SendHttp } from './types';

export const sentRequests: HttpRequest[] = [];

/** Set `answer` to what the server does with a request; throw `NoAnswerError` for a lost one. */
export const server: { answer(request: HttpRequest): HttpAnswer | Promise<HttpAnswer> } = {
  answer: () => ({ status: 404, body: '' }),
};

export const sendHttp = (async ({ extraHeaders, ...sent }: HttpRequest) => {
  const request = { ...sent, headers: { ...sent.headers, ...extraHeaders } };
  sentRequests.push(request);
  return server.answer(request);
}) satisfies SendHttp;
