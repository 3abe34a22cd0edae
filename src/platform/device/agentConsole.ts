/** The browser around a page that the web chat's console opens. */
export interface AgentConsoleService {
  /** Where the app runs: on a phone, in a browser's own window, or in a frame of another page. */
  place(): 'phone' | 'window' | 'frame'
  /** Reaches the framing page only if it is of this origin. */
  postToParent(message: object, origin: string): void
  /** False when the browser gives no window. */
  openWindow(address: string, features: string): boolean
  /**
   * Hears the page address, after the "#", of the console's next chat. The browser does not load the app anew for that.
   * `reopen` hears that the console has given the address that is open already.
   */
  onNewAddress(open: (address: string) => void, reopen: () => void): void
  /** From now on Tab reaches the app's buttons and tabs, and Enter or Space presses them. */
  enableKeyboard(): void
}
