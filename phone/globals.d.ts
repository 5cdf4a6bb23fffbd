// What a phone has beside what React Native's types tell: from its engine, from React Native and from Expo.
declare function atob(text: string): string;
declare function btoa(bytes: string): string;
declare function queueMicrotask(task: () => void): void;
declare function requestIdleCallback(task: () => void, options?: { timeout: number }): number;
declare function cancelIdleCallback(handle: number): void;
declare const performance: { now(): number };
declare function setTimeout(task: (nothing: undefined) => void, ms?: number): number;

declare class TextDecoder {
  decode(bytes: Uint8Array): string;
}
interface MessageEvent<Data> {
  data?: Data;
}

// Callers look whether it is there.
declare var location: { origin: string } | undefined;
/** A press in the browser. */
interface MouseEvent {
  offsetX?: number;
}
