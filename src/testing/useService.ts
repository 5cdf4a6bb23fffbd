import { BASE_URL } from '@/core/api/address';
import { viewerIdFromToken } from '@/core/session/accessToken';
import { setStoredToken } from '@/core/session/tokens';
import { atWork } from '@/native/atWork';
import { server } from '@/native/http/fake';
import type { HttpRequest } from '@/native/http/types';

import { testService, type TestService } from '../../service/testService';
import { startOver } from './startOver';

type Handle = (request: HttpRequest) => ReturnType<typeof server.answer>;

/**
 * Lets the stores of a test file speak to the real service, in the same process, signed in as `username`. The file
 * begins with `@jest-environment node`. Each test starts on a new device; the service keeps its data for the whole file.
 * Set `server.answer` to something that calls `handle` where a request shall wait or be lost.
 */
export function useService(username: string, settings: Parameters<typeof testService>[0] = {}) {
  let service: TestService;
  let tokens: Awaited<ReturnType<TestService['signIn']>>;
  const handle: Handle = async ({ method, url, headers, body }) => {
    const path = url.replace(BASE_URL, '').replace(/^https?:\/\/[^/]+/, '');
    const answer = await atWork(service.app.inject({ method, url: path, headers, body: body as string }));
    return { status: answer.statusCode, body: answer.body };
  };

  beforeAll(async () => {
    service = await testService(settings);
    tokens = await service.signIn(username);
  });
  afterAll(() => service.stop());
  beforeEach(async () => {
    startOver(Number(viewerIdFromToken(tokens.access)));
    await setStoredToken('accessToken', tokens.access);
    await setStoredToken('refreshToken', tokens.refresh);
    server.answer = handle;
  });

  return {
    handle,
    service: () => service,
    /** Sends requests as somebody else, or looks up what the service has. */
    askAs: async (name: string) => service.askWith((await service.signIn(name)).access, { 'x-usual-answers': 'on' }),
  };
}
