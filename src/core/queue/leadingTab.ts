import type { Tabs } from '@/native/tabs/types';

/**
 * `isFirstHand` is false for what another tab asked for, and for what a tab that has closed since may have done already.
 */
type Work<Request> = (request: Request, isFirstHand: boolean) => Promise<boolean>;

type Message<Request> =
  { is: 'request'; id: string; request: Request } | { is: 'answer'; id: string; answer: boolean } | { is: 'newLead' };

/**
 * Lets one tab do the work of all. The others hand it their requests, and hand them on when another tab takes the lead:
 * a request is done at least once, as long as the tab that asks stays open. `work` must never reject.
 */
export function createLeadingTab<Request>(
  {
    tabs,
    newId,
    onLead,
    onOtherLead,
  }: {
    tabs: Tabs;
    newId(): string;
    onLead(): void;
    /** What this tab knew from an earlier lead no longer holds. */
    onOtherLead(): void;
  },
  work: Work<Request>,
) {
  const topic = 'outbox-work';
  let isLeading = false;
  const asked = new Map<string, { request: Request; resolve(answer: boolean): void }>();
  const tell = (message: Message<Request>) => tabs.tell(topic, message);

  function hear(message: Message<Request>): void {
    if (message.is === 'request' && isLeading) {
      const { id, request } = message;
      void work(request, false).then((answer) => tell({ is: 'answer', id, answer }));
    } else if (message.is === 'answer') {
      asked.get(message.id)?.resolve(message.answer);
      asked.delete(message.id);
    } else if (message.is === 'newLead') {
      onOtherLead();
      // It has led and closed while this tab slept, which heard of the end first.
      if (isLeading) onLead();
      for (const [id, { request }] of asked) tell({ is: 'request', id, request });
    }
  }

  function lead(): void {
    isLeading = true;
    for (const { request, resolve } of asked.values()) void work(request, false).then(resolve);
    asked.clear();
    tell({ is: 'newLead' });
    onLead();
  }

  tabs.listen(topic, (message) => hear(message as Message<Request>));
  tabs.takeLead('outbox', lead, () => (isLeading = false));

  return {
    isLeading: () => isLeading,
    ask(request: Request): Promise<boolean> {
      if (isLeading) return work(request, true);
      const id = newId();
      return new Promise((resolve) => {
        asked.set(id, { request, resolve });
        tell({ is: 'request', id, request });
      });
    },
  };
}
