declare module '*.wasm' {
  const asset: string | { uri: string };
  export default asset;
}
declare module '*.woff2' {
  const asset: number;
  export default asset;
}
