const PING_EVERY_MS = 25_000;
/** A server that has answered before and leaves so many pings without an answer has gone silently. */
const MOST_UNANSWERED = 2;
/** On a poor line an answer takes a while. */
const PATIENCE_MS = 10_000;

/** Finds out when an open socket leads to nobody any more, which the system may not notice for minutes. */
export function followPulse(socket: WebSocket, onDeath: () => void) {
  let hasAnswered = false;
  let unanswered = 0;
  let lastChance: ReturnType<typeof setTimeout> | undefined;

  const ping = () => socket.send(JSON.stringify({ type: 'ping', at: new Date().toISOString() }));
  const timer = setInterval(() => {
    if (socket.readyState !== WebSocket.OPEN) return;
    if (hasAnswered && unanswered >= MOST_UNANSWERED) return onDeath();
    unanswered += 1;
    ping();
  }, PING_EVERY_MS);
  // Shows at once whether this server answers: one that falls silent before the first interval is over is noticed, too.
  ping();

  return {
    hear(type: unknown): void {
      clearTimeout(lastChance);
      if (type !== 'pong') return;
      hasAnswered = true;
      unanswered = 0;
    },
    /** The reception was gone, and many a socket with it. */
    check(): void {
      if (socket.readyState !== WebSocket.OPEN) return;
      ping();
      clearTimeout(lastChance);
      lastChance = setTimeout(onDeath, PATIENCE_MS);
    },
    stop(): void {
      clearInterval(timer);
      clearTimeout(lastChance);
    },
  };
}
