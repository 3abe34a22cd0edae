/**
 * The console and the pages in its frame must not share local storage with the app in another tab, so they are served
 * under another name. Browsers resolve every name under .localhost to this machine.
 */
export function consoleOrigin(sandboxUrl: string) {
  const url = new URL(sandboxUrl)
  url.hostname = 'workbench.localhost'
  return url.origin
}
