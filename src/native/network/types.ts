export interface NetworkState {
  isConnected?: boolean | null;
  isInternetReachable?: boolean | null;
}

/**
 * `subscribe` returns the function that ends the subscription.
 */
export interface NetworkMonitor {
  get(): Promise<NetworkState>;
  subscribe(listener: (state: NetworkState) => void): () => void;
}
