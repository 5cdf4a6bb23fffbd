// The phone draws focus and its own layers by itself.
export {};
