// React Native's style types have only what a phone can draw; this adds the browser's properties.
/// <reference types="expo/types/react-native-web" />

declare module '*.wasm' {
  const asset: string | { uri: string };
  export default asset;
}
// A number on the phone, an address in the browser.
declare module '*.woff2' {
  const asset: number | string;
  export default asset;
}
declare module '*.ttf' {
  const asset: number | string;
  export default asset;
}
