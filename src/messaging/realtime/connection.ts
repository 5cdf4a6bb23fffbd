/*
 * Joins the message store to the server's socket. An attempt fetches an address with a ticket,
 * creates the socket and listens to it; once open, it gets a pulse and missed content is fetched,
 * and its frames go to `handOver`. A failure or a close leads to `reconnectLater`, while the app's
 * return skips the wait. `socket` is the one held from its creation on, and `openSocket`, shared
 * with `sendMessageTyping`, is set only once it has opened.
 */
import { subscribeConnectivity } from '@/core/connectivity';
import { runWhenIdle } from '@/native/idle';
import { lifecycle } from '@/native/lifecycle';

import { useDeviceLinkStore } from '../deviceLinks/store';
import { useMessageStore } from '../store';
import { handOver } from './frames';
import { followPulse } from './pulse';
import { fetchSocketAddress } from './socketAddress';

const LONGEST_WAIT_MS = 30_000;
/**
 * Spreads the returns of phones that lost the server at the same moment.
 */
const SPREAD_MS = 500;
/** On a bad line a browser may wait for minutes whether one opens. */
const OPENS_WITHIN_MS = 20_000;
/** The socket through which one can speak at this moment. */
let openSocket: WebSocket | null = null;

/** Gives whether it could be said. */
export function sendMessageTyping(conversationId: string, isTyping: boolean): boolean {
  const id = conversationId.trim();
  if (!id || openSocket?.readyState !== WebSocket.OPEN) return false;
  try {
    openSocket.send(JSON.stringify({ type: isTyping ? 'typing.start' : 'typing.stop', conversationId: id }));
    return true;
  } catch {
    return false;
  }
}

/**
 * Keeps one socket to the server while the app is in front, and makes up for what was missed in between. The function it
 * gives ends it.
 */
export function keepRealtimeConnection(viewerUserId: number | null): () => void {
  const store = useMessageStore.getState;
  let isEnded = false;
  let socket: WebSocket | null = null;
  /** Counts the connections and what gives them up, so that a late ticket opens nothing. */
  let attempt = 0;
  // While the ticket is fetched `socket` is still null, so this alone keeps a second `connect`
  // from starting beside the first.
  let isAttempting = false;
  let failures = 0;
  let reconnectTimer: ReturnType<typeof setTimeout> | undefined;
  let pulse: ReturnType<typeof followPulse> | undefined;
  let cancelResume: (() => void) | undefined;
  let resuming: Promise<void> | undefined;

  const isWanted = () => !isEnded && lifecycle.current() === 'active';

  function catchUp(): void {
    // The list brings the count along. Nobody has seen one that was never loaded, so it would only cost time.
    if (store().conversationsLoadedOnce || store().activeConversationId) void store().catchUpRealtime();
    else void store().loadUnreadCount();
    if (viewerUserId !== null) void useDeviceLinkStore.getState().refresh(viewerUserId);
  }

  /** Not while the app is busy with its start or a transition. */
  function scheduleResume(): void {
    // At most one resume waits or runs at a time.
    if (viewerUserId === null || resuming || cancelResume) return;
    cancelResume = runWhenIdle(() => {
      cancelResume = undefined;
      resuming = store()
        .resumePendingOutbox({ id: viewerUserId })
        .catch(() => {})
        .finally(() => (resuming = undefined));
    });
  }

  function reconnectLater(): void {
    if (!isWanted() || reconnectTimer !== undefined) return;
    // After three failures, for example, this is 8000 ms plus up to 499.
    const delay = Math.min(LONGEST_WAIT_MS, 1000 * 2 ** failures) + Math.floor(Math.random() * SPREAD_MS);
    // Five is enough: 2 ** 5 seconds already lie above the longest wait.
    failures = Math.min(failures + 1, 5);
    reconnectTimer = setTimeout(() => {
      reconnectTimer = undefined;
      void connect();
    }, delay);
  }

  function leave(left: WebSocket): void {
    // Otherwise the close event, which comes later, would run `reconnectLater` once more and count
    // another failure.
    left.onclose = null;
    left.close();
    forget(left);
    reconnectLater();
  }

  function forget(closed: WebSocket): void {
    if (openSocket === closed) openSocket = null;
    // A late close of an older socket must not stop the pulse of its successor or show it as
    // disconnected.
    if (socket !== closed) return;
    socket = null;
    pulse?.stop();
    store().setRealtimeConnected(false);
  }

  function listenTo(created: WebSocket): void {
    setTimeout(() => {
      // The timer is never cleared. It finds nothing to do if the socket has opened or is no
      // longer the held one.
      if (socket === created && openSocket !== created) leave(created);
    }, OPENS_WITHIN_MS);
    created.onopen = () => {
      openSocket = created;
      // Only an opening counts as success. A ticket that arrives while sockets keep failing
      // doesn't shorten the waits.
      failures = 0;
      store().setRealtimeConnected(true);
      pulse = followPulse(created, () => leave(created));
      catchUp();
    };
    created.onmessage = ({ data }: MessageEvent<unknown>) => {
      try {
        // `Object` turns a bare null or number into an object, so reading `type` can't throw.
        const frame = Object(JSON.parse(String(data ?? '{}'))) as { type?: unknown };
        // Comes before the handing over, so a frame that fails there still counts as a sign of
        // life.
        pulse?.hear(frame.type);
        handOver(frame, viewerUserId);
      } catch (error) {
        console.warn('[realtime] Ignored invalid event.', error);
      }
    };
    created.onclose = () => {
      forget(created);
      reconnectLater();
    };
  }

  async function connect(): Promise<void> {
    if (!isWanted() || socket || isAttempting) return;
    const own = ++attempt;
    isAttempting = true;
    try {
      const address = await fetchSocketAddress();
      // `disconnect` has run meanwhile. `isAttempting` may belong to a newer attempt by now, so it
      // is left alone.
      if (own !== attempt) return;
      socket = new WebSocket(address);
      listenTo(socket);
      isAttempting = false;
    } catch (error) {
      if (own !== attempt) return;
      console.warn('[realtime] Connection attempt failed.', error);
      isAttempting = false;
      store().setRealtimeConnected(false);
      reconnectLater();
    }
  }

  function disconnect(): void {
    clearTimeout(reconnectTimer);
    reconnectTimer = undefined;
    // Calls off a resume that still waits for an idle moment; one that has begun runs on.
    cancelResume?.();
    cancelResume = undefined;
    // Makes a ticket that is still being fetched outdated.
    attempt += 1;
    isAttempting = false;
    if (socket) {
      socket.onclose = null;
      socket.close();
      forget(socket);
    }
    store().setRealtimeConnected(false);
  }

  function comeBack(): void {
    scheduleResume();
    catchUp();
    // Skips the rest of the wait but keeps `failures`, so if this attempt fails too, the next wait
    // is no shorter.
    clearTimeout(reconnectTimer);
    reconnectTimer = undefined;
    void connect();
  }

  const stops = [
    lifecycle.subscribe((state) => (state === 'active' ? comeBack() : disconnect())),
    subscribeConnectivity((isOnline) => {
      if (!isOnline || !isWanted()) return;
      // `connect` does nothing while a socket is held, so only this check can find out that the
      // held one is dead.
      pulse?.check();
      comeBack();
      void store().flushOutbox();
    }),
  ];
  scheduleResume();
  if (viewerUserId !== null) void useDeviceLinkStore.getState().refresh(viewerUserId);
  // Does nothing if the app isn't in front; the lifecycle listener then connects when it comes
  // back.
  void connect();

  return () => {
    // Set first, so `isWanted` is false for whatever still comes in late.
    isEnded = true;
    for (const stop of stops) stop();
    disconnect();
    useDeviceLinkStore.getState().reset();
  };
}
