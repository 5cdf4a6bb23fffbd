import { rememberViewer } from '@/core/session/viewer';

/** More would leave no room on a bad line for what somebody writes meanwhile. */
const AT_ONCE = 2;
/** Whatever hangs longer no longer holds up the others. */
const PATIENCE_MS = 30_000;

interface Waiting {
  conversationId: string;
  start(): void;
}

const waiting: Waiting[] = [];
let running = 0;

function startNext(): void {
  const last = waiting.at(-1);
  if (!last || running >= AT_ONCE) return;
  // The conversation that was asked for last is the one on screen.
  const place = waiting.findIndex(({ conversationId }) => conversationId === last.conversationId);
  const [next] = waiting.splice(place, 1);
  running += 1;
  next!.start();
}

/** Runs the downloads of all conversations, a few at a time; those of one conversation in the order of the calls. */
export function inDownloadLine<Result>(conversationId: string, download: () => Promise<Result>): Promise<Result> {
  const isSameViewer = rememberViewer();
  return new Promise<Result>((resolve, reject) => {
    const run = async () => {
      if (!isSameViewer()) throw new Error('The session has ended.');
      return download();
    };
    const start = () => {
      let isOver = false;
      const giveWay = () => {
        if (isOver) return;
        isOver = true;
        clearTimeout(timer);
        running -= 1;
        startNext();
      };
      const timer = setTimeout(giveWay, PATIENCE_MS);
      run().then(resolve, reject).finally(giveWay);
    };
    waiting.push({ conversationId, start });
    startNext();
  });
}
