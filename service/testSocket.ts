import type { Socket } from './sockets';
import type { TestService } from './testService';

type ClientSocket = Socket & {
  on(event: 'open', hear: () => void): void;
  once(event: 'pong', hear: () => void): void;
  ping(): void;
};
const WebSocket = jest.requireActual<new (address: string) => ClientSocket>('ws');

type Said = Record<string, unknown> & { type?: string };

/** A socket to the service as an app has it. Rejects when the service refuses it. */
export async function openTestSocket({ app }: TestService, path: string) {
  const address = app.server.listening ? app.listeningOrigin : await app.listen({ port: 0, host: '127.0.0.1' });
  const socket = new WebSocket(address.replace('http', 'ws') + path);
  const heard: Said[] = [];
  const waiting = new Set<() => void>();
  const look = () => waiting.forEach((one) => one());
  let isClosed = false;
  socket.on('message', (content) => {
    heard.push(JSON.parse(String(content)) as Said);
    look();
  });
  socket.on('close', () => {
    isClosed = true;
    look();
  });
  await new Promise<void>((resolve, reject) => {
    socket.on('open', resolve);
    socket.on('error', reject);
  });

  const until = <T>(find: () => T | undefined): Promise<T> =>
    new Promise((resolve) => {
      const check = () => {
        const found = find();
        if (found === undefined) return;
        waiting.delete(check);
        resolve(found);
      };
      waiting.add(check);
      check();
    });
  return {
    heard,
    say: (frame: object) => socket.send(JSON.stringify(frame)),
    close: () => socket.close(),
    /** The first one that has these members; it is then taken out of what was heard. */
    next: (members: Said) =>
      until(() => {
        const index = heard.findIndex((frame) =>
          Object.entries(members).every(([name, value]) => frame[name] === value),
        );
        return index < 0 ? undefined : heard.splice(index, 1)[0];
      }),
    closed: () => until(() => isClosed || undefined),
    /** Once the service has taken in what was said, and everything that it said by then is here. */
    settled: () =>
      new Promise<void>((resolve) => {
        socket.once('pong', resolve);
        socket.ping();
      }),
  };
}

export type TestSocket = Awaited<ReturnType<typeof openTestSocket>>;
