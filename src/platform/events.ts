import type { AddressRecord } from '@/api/types/address'
import type { ShareCard } from '@/api/types/chat'
import type { Id } from '@/api/types/common'
import type { FamilyMember, PersonChoice } from '@/api/types/family'
import type { MemberRecord } from '@/api/types/member'
import type { PackageMedicine } from '@/api/types/packages'

/** Every global event with its payload. */
export interface AppEvents {
  /** A request of an entry with `loading` started or ended. */
  comLoading: [loading: boolean]

  /** The sign-in changed. */
  loginUpdata: []
  loginDisplayIosSynced: []
  /** The user put the sign-in off in the login sheet. */
  loginLater: []

  // Addresses
  'address-selected': [address: AddressRecord]
  /** An address was saved: lists load again. */
  updata: []

  // Orders
  /** Without an action, lists refresh the order's row in place. */
  modifyOrder: [orderId: Id, action?: 'delOrder' | 'updateOrder']
  refreshData: []
  updateOrderAfterSaleState: []
  /** The goods picker of an after-sale application was confirmed with this amount. */
  updataRefundAmount: [amount: string]

  // Medication persons
  /** A person was saved: the person chooser loads again. */
  updatePage: []
  /** A person was saved: the health record and the consultation sheet load again. */
  updateInfo: []

  // Sales
  /** A sub-account of the sales team was saved. */
  update: []
  /** A member was added. */
  updateList: []
  modifyMember: [memberId: Id, action: 'updateOrder']

  // Shop
  /** Every product list loads again. */
  searchList: []
  /** The unfinished health questionnaire has been dealt with. */
  clear_tableId: []

  // Back office
  /** Without an action, the pharmacy's list refreshes the order's row in place. */
  modifyDrugOrder: [orderId: Id, action?: 'updateOrder']
  /** A quote was saved. */
  upDataList: []

  // The console's pages
  /** The console has given the open page its own address again: the page shows what has changed. */
  chatReopened: []

  // Calls
  /** The peer has ended the call whose page is open. */
  voiceCallRemoteEnded: [end: { reason: 'busy' | 'end' }]
}

/** What the user has chosen or reached on a page. Only the page that opened it, with `answers`, is told. */
export interface Answers {
  /** The hosted chat stands open. Without the phone's permissions, its page leaves again. */
  webChatOpened: []
  /** A customer's person, chosen by staff. */
  selectDrugUser: [person: FamilyMember]
  /** All persons of that customer, after staff may have changed one. */
  updateDrugUsers: [persons: FamilyMember[]]
  /** The member centre hands over an unbound member alone. */
  selectMember: [choice: PersonChoice | MemberRecord]
  checkList: [rows: PackageMedicine[]]
  shareColumnResult: [card: ShareCard]
}

export type AppEvent = keyof AppEvents
export type Listener<E extends AppEvent> = (...payload: AppEvents[E]) => unknown

const listeners: { [E in AppEvent]?: Set<Listener<E>> } = {}

/** Returns the function that removes this listener. Screens use `useAppEvent`, which calls it for them. */
export function on<E extends AppEvent>(event: E, listener: Listener<E>) {
  const group: Set<Listener<E>> = listeners[event] ?? new Set()
  Object.assign(listeners, { [event]: group.add(listener) })
  return () => void group.delete(listener)
}

export function emit<E extends AppEvent>(event: E, ...payload: AppEvents[E]) {
  for (const listener of [...(listeners[event] ?? [])]) listener(...payload)
}

export function offAll(event: AppEvent) {
  listeners[event]?.clear()
}
