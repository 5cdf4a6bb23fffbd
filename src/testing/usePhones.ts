import { BASE_URL } from '@/core/api/address';
import { viewerIdFromToken } from '@/core/session/accessToken';
import { atWork, isAtWork } from '@/native/atWork';
import type { FormBody, HttpRequest } from '@/native/http/types';

import { testService, type TestService } from '../../service/testService';

type Answer = { status: number; body: string };

interface Connection {
  /** From now on what `answer` gives is the answer; nothing leaves it to the service. */
  intercept(answer: (request: HttpRequest) => Answer | undefined | Promise<Answer | undefined>): void;
  /** Requests that match get lost on their way, or their answers do. */
  lose(what: 'request' | 'answer', matches: (request: HttpRequest) => boolean): void;
  reconnect(): void;
}

function toFormData({ parts }: FormBody, readFile: (uri: string) => Uint8Array): FormData {
  const form = new FormData();
  for (const part of parts) {
    if ('value' in part) form.append(part.name, part.value);
    else form.append(part.name, new File([readFile(part.file.uri) as BlobPart], part.file.name, part.file));
  }
  return form;
}

/**
 * Several phones before the real service, which begins anew with each test: `await newPhone()` gives a copy of the app
 * with a memory and a storage of its own, on which `username` has signed in, `newPhone('ben')` that of somebody else.
 * `load` imports what the test uses there, such as `async () => ({ ...(await import('./store')) })`. The file begins
 * with `@jest-environment node`.
 */
export function usePhones<Parts extends object>(username: string, load: () => Promise<Parts>) {
  let service: TestService;
  let tokens: Awaited<ReturnType<TestService['signIn']>>;
  beforeEach(async () => {
    service = await testService();
    tokens = await service.signIn(username);
  });
  afterEach(() => service.stop());

  async function handle({
    method,
    url,
    headers,
    body,
  }: Omit<HttpRequest, 'body'> & { body?: unknown }): Promise<Answer> {
    const path = url.replace(BASE_URL, '').replace(/^https?:\/\/[^/]+/, '');
    const answer = await atWork(service.app.inject({ method, url: path, headers, body: body as string | FormData }));
    return { status: answer.statusCode, body: answer.body };
  }

  async function openApp({ access, refresh }: typeof tokens): Promise<{ phone: Parts & Connection }> {
    const { startOver } = await import('./startOver');
    const { noAnswer } = await import('./answers');
    const { server } = await import('@/native/http/fake');
    const { storedFiles } = await import('@/native/files/fake');
    const { setStoredToken } = await import('@/core/session/tokens');
    startOver(Number(viewerIdFromToken(access)));
    await setStoredToken('accessToken', access);
    await setStoredToken('refreshToken', refresh);
    const send = ({ body, ...request }: HttpRequest) =>
      handle({
        ...request,
        body: typeof body === 'object' ? toFormData(body, (uri) => storedFiles.get(uri)!) : body,
      });
    server.answer = send;
    const connection: Connection = {
      intercept(answer) {
        server.answer = async (request) => (await answer(request)) ?? send(request);
      },
      lose(what, matches) {
        server.answer = async (request) => {
          if (!matches(request)) return send(request);
          if (what === 'answer') await send(request);
          return noAnswer();
        };
      },
      reconnect() {
        server.answer = send;
      },
    };
    return { phone: Object.assign({}, await load(), connection) };
  }

  return {
    userId: () => Number(viewerIdFromToken(tokens.access)),
    handle,
    service: () => service,
    /** For tests with a clock of their own: lets that much time go by, but no answer come late. */
    async pass(ms: number): Promise<void> {
      const STEP = 100;
      for (let passed = 0; passed < ms; passed += STEP) {
        await jest.advanceTimersByTimeAsync(STEP);
        for (let turn = 0; turn < 10 || isAtWork(); turn += 1) await new Promise(setImmediate);
      }
    },
    async newPhone(person = username) {
      const signedIn = person === username ? tokens : await service.signIn(person);
      let opened: Awaited<ReturnType<typeof openApp>>;
      await jest.isolateModulesAsync(async () => {
        opened = await openApp(signedIn);
      });
      return opened!.phone;
    },
  };
}
