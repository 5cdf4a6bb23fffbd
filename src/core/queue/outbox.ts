import type { Tabs } from '@/native/tabs/types';

import { ApiRequestError, type ApiAnswer } from '../api/apiRequest';
import type { ViewerScope } from '../session/viewer';
import { createAside, type AsideStorage } from './aside';
import { createLeadingTab } from './leadingTab';
import type { EnqueueResult, OutboxEntry, OutboxStrategy } from './records';
import { hurryUnanswered, requeueStranded, tryAgain } from './rules';
import { createSender, type Outcome, type SenderSurroundings } from './sender';
import type { OutboxState } from './state';
import { withinTime } from './time';
import { createViewerList, type OutboxStorage, type ViewerList } from './viewerList';

export interface OutboxSurroundings extends SenderSurroundings {
  storage: OutboxStorage;
  aside: AsideStorage;
  tabs: Tabs;
  newId(): string;
  /** Called at every change of what the active viewer's screens may know. */
  show(state: OutboxState): void;
  /** The active viewer's stored actions could not be read at first, and are in the list now. */
  onLateRead(): void;
  /** An action was asked for in this tab, and the list of waiting ones lacks it still; `onTaken` says when no longer. */
  onAsked(entry: OutboxEntry): void;
  onTaken(id: string): void;
  /** The server has done the action, whether or not a newer tap has overtaken it. */
  onDone(entry: OutboxEntry, result: unknown): void;
}

type Request = {
  viewer: ViewerScope;
  /** The tab that asks, by the name of its page. */
  page: string;
} & (
  | { do: 'open' }
  | { do: 'add'; entry: OutboxEntry; strategy: OutboxStrategy }
  | { do: 'cancel' | 'tryAgain'; id: string }
);

type Sent = { viewer: ViewerScope; entry: OutboxEntry; isOvertaken: boolean };

/** What the leading tab tells the others. Errors lose their own fields on the way, so those go separately. */
type News =
  | { is: 'state'; state: OutboxState }
  | ({ is: 'done'; result: unknown } & Sent)
  | ({ is: 'refused'; message: string; response?: ApiAnswer<unknown> } & Sent);

const NEWS = 'outbox-news';
const PUT_BACK_LIMIT_MS = 5000;

/** The queue of one tab, made from its surroundings, so that tests can run many against each other. */
export function createOutbox(around: OutboxSurroundings) {
  const { activeViewer, clock, handlerOf, newId, storage, tabs } = around;
  const lists = new Map<ViewerScope, ViewerList>();
  const page = `${clock.now()} ${newId()}`;
  /** What this tab was asked to do, and no list of waiting actions has taken yet. */
  const asked = new Set<Request>();
  let isStarted = false;
  const strategyOf = (kind: string): OutboxStrategy => handlerOf(kind)?.strategy ?? 'append';

  function show(state: OutboxState): void {
    if (state.viewer === activeViewer()) around.show(state);
  }

  /** Another tab sends them from now on, and writes what becomes of them. */
  function forgetLists(): void {
    for (const list of lists.values()) list.leave();
    lists.clear();
    putBack = undefined;
  }

  function publish(list: ViewerList): void {
    if (lists.get(list.viewer) !== list) return;
    const state = {
      viewer: list.viewer,
      entries: list.entries(),
      flushing: sender.isFlushing(list),
      isKept: list.isKept(),
    };
    show(state);
    tell({ is: 'state', state });
  }

  function tell(news: News): void {
    try {
      tabs.tell(NEWS, news);
    } catch (error) {
      console.warn('[social-outbox] other tabs could not be told', error);
    }
  }

  /** The stores of an account that isn't shown are empty: there is nothing to correct or undo. */
  async function tellOwner({ viewer, entry, isOvertaken }: Sent, outcome: Outcome): Promise<void> {
    if (viewer !== activeViewer()) return;
    if ('result' in outcome) around.onDone(entry, outcome.result);
    // The screen shows the newer tap already, and its own answer will follow.
    if (isOvertaken) return;
    const { kind, payload } = entry;
    const step = 'result' in outcome ? 'reconcile' : 'onGiveUp';
    try {
      if ('result' in outcome) await handlerOf(kind)?.reconcile?.(payload, outcome.result);
      else await handlerOf(kind)?.onGiveUp?.(payload, outcome.error);
    } catch (error) {
      console.warn(`[social-outbox] ${step} threw for`, kind, error);
    }
  }

  const sender = createSender({
    ...around,
    isOnline: () => isStarted && around.isOnline(),
    isActive: (list) => join().isLeading() && lists.get(activeViewer()) === list,
    onFlushing: publish,
    onOutcome(viewer, entry, outcome, isOvertaken) {
      const sent = { viewer, entry, isOvertaken };
      void tellOwner(sent, outcome);
      if ('result' in outcome) {
        tell({ is: 'done', ...sent, result: outcome.result });
      } else {
        const { message = '', response } = Object(outcome.error) as Partial<ApiRequestError>;
        tell({ is: 'refused', ...sent, message, response });
      }
    },
  });

  function hear(news: News): void {
    if (news.is === 'state') show(news.state);
    else if (news.is === 'done') void tellOwner(news, { result: news.result });
    else void tellOwner(news, { error: new ApiRequestError(news.message, news.response) });
  }

  /** Accounts that were here before stay in memory, where a send that still runs finds its action. */
  function listOf(viewer: ViewerScope): ViewerList {
    const known = lists.get(viewer);
    if (known) return known;
    const list: ViewerList = createViewerList(viewer, {
      storage,
      clock,
      onChange: () => publish(list),
      onLateRead() {
        if (viewer === activeViewer()) around.onLateRead();
        void flush();
      },
      onStored: () => aside.update(),
    });
    lists.set(viewer, list);
    return list;
  }

  const aside = createAside<Request>(page, around.aside, () => [
    ...[...lists.values()].flatMap(({ viewer, unwritten }): Request[] => {
      const { put, remove } = unwritten();
      return [
        ...remove.map((id) => ({ do: 'cancel' as const, viewer, page, id })),
        ...put.map((entry) => ({ do: 'add' as const, viewer, page, entry, strategy: strategyOf(entry.kind) })),
      ];
    }),
    ...[...asked].filter((request) => request.do !== 'open'),
  ]);

  /** Before anything is sent: what was cancelled in the last moment must not go out. */
  let putBack: Promise<void> | undefined;
  const takeBack = () =>
    withinTime(
      clock,
      PUT_BACK_LIMIT_MS,
      aside.take((requests) => {
        // Whoever tapped while this was read did so later: put aside once more, it must stay in this order.
        const since = [...asked];
        asked.clear();
        for (const request of [...requests, ...since]) asked.add(request);
        for (const request of requests) {
          if (request.do === 'add') [request.entry] = requeueStranded([request.entry], clock.now()) as [OutboxEntry];
          void perform(request, false);
        }
      }),
    ).catch((error: unknown) => console.warn('[social-outbox] what was put aside could not be read', error));

  async function work(request: Request, isFirstHand: boolean): Promise<boolean> {
    putBack ??= takeBack();
    await putBack;
    const answer = await perform(request, isFirstHand);
    // Its page may have closed meanwhile, and put it aside for nothing.
    if (request.page !== page) around.aside.write(request.page, null);
    return answer;
  }

  async function perform(request: Request, isFirstHand: boolean): Promise<boolean> {
    const list = listOf(request.viewer);
    await list.opened;
    // From here on the list knows of it.
    asked.delete(request);
    if (request.do === 'open') {
      publish(list);
      return true;
    }
    if (request.do === 'add') {
      const { entry, strategy } = request;
      const added = list.add(entry, strategy, isFirstHand);
      void flush();
      return added;
    }
    if (request.do === 'tryAgain') {
      list.change((entries) => tryAgain(entries, request.id, clock.now()));
      void flush();
      return true;
    }
    return list.drop(request.id);
  }

  let leadingTab: ReturnType<typeof createLeadingTab<Request>> | undefined;
  function join() {
    if (!leadingTab) {
      tabs.listen(NEWS, (news) => hear(news as News));
      const onLead = () => void flush({ isBack: true });
      leadingTab = createLeadingTab<Request>({ tabs, newId, onLead, onOtherLead: forgetLists }, work);
    }
    return leadingTab;
  }

  async function ask(request: Request): Promise<boolean> {
    asked.add(request);
    aside.update();
    try {
      return await join().ask(request);
    } finally {
      asked.delete(request);
      aside.update();
    }
  }

  async function flush({ isBack = false } = {}): Promise<void> {
    if (!join().isLeading()) return;
    putBack ??= takeBack();
    await putBack;
    const list = listOf(activeViewer());
    await list.opened;
    if (isBack) list.change(hurryUnanswered);
    await sender.flush(list);
  }

  return {
    isLeading: () => join().isLeading(),

    /** Resolves once the active viewer's actions are known, or the device has failed to give them. */
    async open(): Promise<void> {
      await ask({ do: 'open', page, viewer: activeViewer() });
    },

    /** Resolves once the action is on the device, or the device has failed to take it; that is tried again. */
    async enqueue(kind: string, payload: unknown): Promise<EnqueueResult> {
      const viewer = activeViewer();
      const handler = handlerOf(kind);
      if (!handler) throw new Error(`[social-outbox] enqueue before registering handler: ${kind}`);
      const now = clock.now();
      const entry: OutboxEntry = {
        id: newId(),
        kind,
        // What is sent is what would be read after a restart, whatever the caller does with the payload.
        payload: JSON.parse(JSON.stringify(payload ?? null)),
        dedupeKey: handler.dedupeKey?.(payload) ?? null,
        status: 'queued',
        attempts: 0,
        createdAt: now,
        updatedAt: now,
        lastError: null,
      };
      around.onAsked(entry);
      const isKept = await ask({ do: 'add', viewer, page, entry, strategy: strategyOf(kind) });
      if (viewer === activeViewer()) around.onTaken(entry.id);
      return { entryId: entry.id, netZero: !isKept };
    },

    /** True when the action will not be sent any more. */
    cancel: (id: string): Promise<boolean> => ask({ do: 'cancel', page, viewer: activeViewer(), id }),

    /** For what was given up, and for what still waits for its next try. */
    tryAgain: (id: string): Promise<boolean> => ask({ do: 'tryAgain', page, viewer: activeViewer(), id }),

    flush: () => flush(),

    /** The page may go at any moment, or is back. */
    followClosing: (mayClose: boolean): void => aside.follow(mayClose),

    /** The device is back, or the session has been confirmed. */
    async resume(): Promise<void> {
      sender.releaseHeld();
      await flush({ isBack: true });
    },

    /** Sending begins: every subsystem has registered its handlers. */
    start(): void {
      isStarted = true;
      void flush();
    },

    stop(): void {
      isStarted = false;
      sender.stop();
    },
  };
}
