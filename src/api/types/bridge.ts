// What every web-view page and its host page say to each other. Each page adds its own messages and hooks.

/** A message from a page to its host. */
export interface BridgeMessage {
  type: string
}

/** What the page's end adds to a message on its way. */
export interface BridgeStamp {
  /** Tells one load of a page from every other. */
  pageId: string
  /** Shared by the copies of a message that takes two paths. */
  onceId?: string
}

/** The page repeats this until its host answers by calling `__bridgeListening`. */
export interface BridgeHello extends BridgeMessage {
  type: 'bridgeHello'
}

/** A sheet or dialog that can be closed has opened on the page, or the last one has closed. */
export interface BridgeLayer extends BridgeMessage {
  type: 'bridgeLayer'
  isOpen: boolean
}

export interface BridgeHooks {
  __bridgeListening(): void
  /** Closes the uppermost layer. */
  __bridgeBack(): void
}

/** The functions of a page that its host may call, by name. Arguments travel as JSON. */
export type PageHooks<Hooks> = Record<keyof Hooks, (...args: never[]) => unknown>

export interface HookCall {
  hook: string
  args: unknown[]
}

export interface ShellFailure {
  ok: false
  error: string
  errorCode?: number | string
}

export type ShellOutcome<Data = unknown> = { ok: true; data: Data } | ShellFailure

/** The host's answer to a request; it travels as Base64 of its JSON text. */
export type ShellReply<Data = unknown> = { reqId: string } & ShellOutcome<Data>
