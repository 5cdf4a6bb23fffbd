import type { VideoEvent } from './types';

/** The app's own views wrap what they tell, the platform's player doesn't. */
export const withPayload = <Payload extends object>(handler: ((payload: Payload) => void) | undefined) =>
  handler && ((event?: VideoEvent<Payload>) => handler(eventPayload(event)));

function eventPayload<Payload extends object>(event: VideoEvent<Payload> | undefined): Payload {
  if (event && 'nativeEvent' in event && event.nativeEvent) return event.nativeEvent;
  return (event ?? {}) as Payload;
}
