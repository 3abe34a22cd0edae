/**
 * Types the library's default export, as far as posting messages needs.
 */
declare module '@dcloudio/uni-webview-js' {
  const uni: { webView: { postMessage(options: { data: object }): void } }
  export default uni
}
