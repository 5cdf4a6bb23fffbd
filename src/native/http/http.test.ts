import { createServer, type IncomingHttpHeaders, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';

import { sendHttp } from './index.web';

let server: Server;
let url: string;
let received: { headers: IncomingHttpHeaders; body: string };
let answer: (response: ServerResponse) => void;

beforeAll(async () => {
  server = createServer((request, response) => {
    response.setHeader('Access-Control-Allow-Origin', '*').setHeader('Access-Control-Allow-Headers', '*');
    if (request.method === 'OPTIONS') return void response.end();
    const chunks: Buffer[] = [];
    request.on('data', (chunk) => chunks.push(chunk));
    request.on('end', () => {
      received = { headers: request.headers, body: Buffer.concat(chunks).toString() };
      answer(response);
    });
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  url = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
});
afterAll(() => {
  server.closeAllConnections();
  server.close();
});
beforeEach(() => {
  answer = (response) => response.end('ok');
});

it('takes every status for an answer', async () => {
  answer = (response) => response.writeHead(503).end('busy');
  await expect(sendHttp({ method: 'GET', url, headers: {} })).resolves.toEqual({ status: 503, body: 'busy' });
});

it.each([
  ['network', (response: ServerResponse) => void response.destroy(), undefined],
  ['timeout', () => {}, 50],
])('tells a lost answer by its reason: %s', async (reason, behaviour, timeout) => {
  // jsdom reports lost connections to the console as well.
  jest.spyOn(console, 'error').mockImplementation(() => {});
  answer = behaviour;
  await expect(sendHttp({ method: 'GET', url, headers: {}, timeout })).rejects.toMatchObject({
    name: 'NoAnswerError',
    reason,
  });
});

it('knows a limit that was reached from a lost connection on a phone, too, which tells of both alike', async () => {
  const listen = jest.spyOn(XMLHttpRequestEventTarget.prototype, 'ontimeout', 'set');
  listen.mockImplementation(function (this: XMLHttpRequest) {
    this.addEventListener('timeout', () => this.onerror!(new ProgressEvent('error')));
  });
  answer = () => {};
  await expect(sendHttp({ method: 'GET', url, headers: {}, timeout: 50 })).rejects.toMatchObject({ reason: 'timeout' });
  listen.mockRestore();
});

describe('with a limit to silence', () => {
  const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

  it('goes on as long as an answer keeps arriving', async () => {
    answer = async (response) => {
      for (const part of 'abcdef') {
        response.write(part);
        await pause(50);
      }
      response.end();
    };
    await expect(sendHttp({ method: 'GET', url, headers: {}, longestSilence: 200 })).resolves.toMatchObject({
      body: 'abcdef',
    });
  });

  it('ends when an answer stops half way', async () => {
    answer = (response) => void response.write('a');
    await expect(sendHttp({ method: 'POST', url, headers: {}, body: '{}', longestSilence: 100 })).rejects.toMatchObject(
      {
        reason: 'timeout',
      },
    );
  });
});

it('names nothing to another server than the own one that this may not know', async () => {
  const about = { headers: { 'X-Known': 'yes' }, extraHeaders: { 'X-Extra': 'yes' } };
  await sendHttp({ method: 'GET', url, ...about });
  expect(received.headers).toMatchObject({ 'x-known': 'yes' });
  expect(received.headers).not.toHaveProperty('x-extra');
});

it('ends when its signal says so', async () => {
  answer = () => {};
  const stopping = new AbortController();
  const sending = sendHttp({ method: 'GET', url, headers: {}, signal: stopping.signal });
  stopping.abort();
  await expect(sending).rejects.toMatchObject({ name: 'NoAnswerError', reason: 'network' });
});

describe('a form', () => {
  const file = { uri: `${location.origin}/device/cache/me.jpg`, name: 'avatar.jpg', type: 'image/jpeg' };
  const send = (avatar = file) =>
    sendHttp({
      method: 'POST',
      url,
      headers: { 'Content-Type': 'multipart/form-data' },
      body: {
        parts: [
          { name: 'title', value: 'Grüße' },
          { name: 'avatar', file: avatar },
        ],
      },
    });
  /** The browser's own file system, with one file in it. Its addresses mean nothing to the server. */
  const keep = (content: string) => {
    const getFile = async () => new Blob([content], { type: 'text/plain' });
    const getFileHandle = async (name: string) => {
      if (name !== 'me.jpg') throw new Error('Not found');
      return { getFile };
    };
    const folder = { getDirectoryHandle: async () => folder, getFileHandle };
    Object.defineProperty(navigator, 'storage', { configurable: true, value: { getDirectory: async () => folder } });
    const FileSystemFileHandle = { prototype: { createWritable() {} } };
    Object.defineProperty(globalThis, 'FileSystemFileHandle', { configurable: true, value: FileSystemFileHandle });
  };
  beforeEach(() => keep('JPEG'));

  it('carries its files and has its boundary', async () => {
    await send();
    const boundary = /boundary=(.+)$/.exec(received.headers['content-type']!)![1]!;
    expect(received.body.split(`--${boundary}`).map((part) => part.trim())).toEqual([
      '',
      'Content-Disposition: form-data; name="title"\r\n\r\nGrüße',
      'Content-Disposition: form-data; name="avatar"; filename="avatar.jpg"\r\nContent-Type: image/jpeg\r\n\r\nJPEG',
      '--',
    ]);
  });

  it.each([
    ['is gone', `${location.origin}/device/cache/other.jpg`],
    ["isn't the app's", `${location.origin}/api/me/`],
  ])('whose file %s is no lack of reception', async (_, uri) => {
    await expect(send({ ...file, uri })).rejects.toThrow('The file "avatar.jpg" can\'t be read.');
  });
});
