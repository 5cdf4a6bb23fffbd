// The ways to the service, in place of React Native's own, which are native code.
const { fetch: ask } = globalThis.outside;

process.env.EXPO_PUBLIC_API_URL = process.env.SERVICE_URL;

/** How many requests are under way. */
globalThis.underway = 0;
/** What the service gave to nobody who isn't signed in. */
globalThis.refused = [];

globalThis.fetch = async (url, { signal, ...request } = {}) => {
  globalThis.underway += 1;
  try {
    const answer = await ask(url, request);
    if (answer.status === 401) globalThis.refused.push(url);
    return answer;
  } finally {
    globalThis.underway -= 1;
  }
};
jest.mock('@/native/http', () => ({
  async sendHttp({ url, method, headers, body }) {
    const answer = await fetch(url, { method, headers, body: typeof body === 'string' ? body : undefined });
    return { status: answer.status, body: await answer.text() };
  },
}));
// Pictures and sounds are on the phone at once.
jest.mock('@/native/files', () => {
  const fake = jest.requireActual('@/native/files/fake');
  fake.downloads.get = () => ({ body: new Uint8Array(1) });
  return fake;
});
globalThis.WebSocket = class {
  close() {}
  send() {}
};
