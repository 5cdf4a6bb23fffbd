import websocket from '@fastify/websocket';
import type { FastifyInstance } from 'fastify';

/** An open WebSocket, as far as the service uses it. */
export interface Socket {
  send(text: string): void;
  close(): void;
  on(event: 'close', hear: () => void): void;
  on(event: 'error', hear: (error: Error) => void): void;
  on(event: 'message', hear: (content: Buffer) => void): void;
}

type ServerSocket = Socket & {
  on(event: 'pong', hear: () => void): void;
  ping(): void;
  terminate(): void;
};

/** What apps say is short. In bytes. */
const LONGEST_FRAME = 16 * 1024;
/** Whoever lost their reception can't say that they are gone. */
const CHECK_EVERY_MS = 30_000;

function endWhenSilent(socket: ServerSocket): void {
  let hasAnswered = true;
  const timer = setInterval(() => {
    if (!hasAnswered) return socket.terminate();
    hasAnswered = false;
    socket.ping();
  }, CHECK_EVERY_MS);
  socket.on('pong', () => (hasAnswered = true));
  socket.on('close', () => clearInterval(timer));
}

export async function allowSockets(app: FastifyInstance): Promise<void> {
  await app.register(websocket, {
    options: { maxPayload: LONGEST_FRAME },
    // Not only closed: an app that sleeps doesn't answer, and would hold up the end of the service.
    preClose(done) {
      for (const socket of app.websocketServer.clients as Set<ServerSocket>) socket.terminate();
      done();
    },
  });
  app.websocketServer.on('connection', endWhenSilent);
}
