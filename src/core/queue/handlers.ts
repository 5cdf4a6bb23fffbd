import type { OutboxHandler } from './records';

const handlers = new Map<string, OutboxHandler>();

/** Called once for each kind when its owner loads. The queue sends nothing before all owners have loaded. */
export function registerOutboxHandler<Payload, Result>(kind: string, handler: OutboxHandler<Payload, Result>): void {
  handlers.set(kind, handler as OutboxHandler);
}

export const outboxHandlerOf = (kind: string): OutboxHandler | undefined => handlers.get(kind);
