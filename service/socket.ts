/** An open WebSocket, as far as the service uses it. */
export interface Socket {
  send(text: string): void;
  close(): void;
  on(event: 'close', hear: () => void): void;
  on(event: 'error', hear: (error: Error) => void): void;
  on(event: 'message', hear: (content: Buffer) => void): void;
}
