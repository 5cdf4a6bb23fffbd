// The phone draws React Native's own alerts by itself.
export {};
