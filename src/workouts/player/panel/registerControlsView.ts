// A phone brings the view along, or it doesn't.
export {};
