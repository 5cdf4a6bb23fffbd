export type AppState = 'active' | 'inactive' | 'background';

export interface Lifecycle {
  current(): AppState;
  subscribe(listener: (state: AppState) => void): () => void;
}
