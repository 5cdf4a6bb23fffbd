// Browsers only: what the push service of a phone does for an app, this does for a tab.

const FIRST_WAIT_MS = 1000;
/** Also how long a line has to hold before its end counts as a new misfortune. */
const LONGEST_WAIT_MS = 30_000;

const isVisible = () => document.visibilityState === 'visible';

/**
 * Keeps a line to the server open, and tells it whether somebody can see this tab: each message goes to one tab only. Gives
 * a function that ends it.
 */
export function keepLine(address: string, hear: (message: unknown) => void): () => void {
  let socket: WebSocket | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let wait = FIRST_WAIT_MS;

  const connect = () => {
    clearTimeout(timer);
    const opened = new WebSocket(address);
    socket = opened;
    let openSince = Infinity;
    opened.onopen = () => {
      openSince = Date.now();
      tellVisibility();
    };
    opened.onmessage = ({ data }: MessageEvent<unknown>) => {
      try {
        hear(JSON.parse(String(data)));
      } catch (error) {
        console.warn('[push] Ignored what the server sent.', error);
      }
    };
    opened.onclose = () => {
      if (Date.now() - openSince > LONGEST_WAIT_MS) wait = FIRST_WAIT_MS;
      timer = setTimeout(connect, wait);
      wait = Math.min(2 * wait, LONGEST_WAIT_MS);
    };
  };
  const tellVisibility = () => {
    if (socket?.readyState === WebSocket.OPEN) socket.send(JSON.stringify({ visible: isVisible() }));
  };
  /** Whoever looks at the tab, or has reception again, needn't wait for the next attempt. */
  const comeBack = () => {
    tellVisibility();
    if (socket?.readyState === WebSocket.CLOSED && isVisible()) connect();
  };

  connect();
  document.addEventListener('visibilitychange', comeBack);
  window.addEventListener('online', comeBack);
  return () => {
    document.removeEventListener('visibilitychange', comeBack);
    window.removeEventListener('online', comeBack);
    clearTimeout(timer);
    if (!socket) return;
    socket.onclose = null;
    socket.onmessage = null;
    socket.close();
  };
}
