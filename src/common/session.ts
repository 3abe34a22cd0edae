import { onScopeDispose } from 'vue'
import { apiCatalog } from '@/api/catalog'
import type { UserRecord } from '@/api/types/user'
import { confirm, toast } from '@/platform/feedback'
import { isPathOnTop, LOGIN_PATH, reLaunch, toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import type { StorageKey } from '@/platform/storageKeys'
import { useRootStore } from '@/store'
import { useCartStore } from '@/store/cart'
import { holdsInput, isUserHeld } from '@/store/leadAway'
import { orderTargetStores } from '@/store/orderTargets'
import { forgetUnsentLines } from '@/store/unsentLines'
import { useUserStore } from '@/store/user'
import { useVideoProgressStore } from '@/store/videoProgress'
import { useWukongImStore } from '@/store/wukongIm'
import { ignore } from '@/utils/async'
import { formatTime } from '@/utils/date'
import { asText, sameId } from '@/utils/loose'
import { connectIm } from './imSession'
import { disownOpenCalls, hasToken, watchAccount } from './request/tokens'

/** These settings belong to the phone, not to the account, so they survive a sign-out. */
export const PUSH_SETTINGS = ['app_push_enabled', 'jpush_asked_after_login'] as const

/**
 * What the next account finds on the phone: its settings, who shared the link by which the app was installed, and an
 * invitation that nobody has answered yet.
 */
export const PHONE_KEYS: readonly StorageKey[] = [
  ...PUSH_SETTINGS,
  'apiHeader',
  'env_systeam',
  'environment',
  'login_display_ios',
  'install_sharerId',
  'install_pharmacyId',
  'install_campPeriod',
  'memberSharer',
]

/** The request function has stored these from the answer to the sign-in. */
const NEW_TOKENS: readonly StorageKey[] = ['Authorization', 'AuthorizationExpiry', 'wukong_im_uid', 'wukong_im_token']

/** The server writes 0 for an account that the user lacks. */
const isHeld = (id: unknown) => !['', '0'].includes(asText(id))

/**
 * Whether the answer to a sign-in belongs to the user who is signed in. `id` does not tell: a phone number and a WeChat
 * have accounts of their own, and the server may answer with either. A binding adds one to the other, so it goes on
 * unless the answer names another WeChat or phone account. Any other sign-in may be a stranger's, so one must agree.
 */
export function isSameUser(last: UserRecord, answer: UserRecord, { binding = false } = {}) {
  const pairs = [
    [last.union_id, answer.union_id],
    [last.phone_user_id, answer.phone_user_id],
  ].filter((pair) => pair.every(isHeld))
  return pairs.every(([ours, theirs]) => sameId(ours, theirs)) && (binding || pairs.length > 0)
}

interface NewSession {
  /** For a doctor's seat, which has a token but no user record. */
  token?: string
  /** The sign-in has verified or bound a phone number or a WeChat of the signed-in user. */
  binding?: boolean
  /** What the new account takes over from the last one. */
  keep?: readonly StorageKey[]
}

/**
 * The one beginning behind every way to sign in. Nothing of another user stays, while the one who is signed in already
 * goes on with the work at hand.
 */
export function beginSession(user: UserRecord | null, { token = user?.token, binding, keep = [] }: NewSession = {}) {
  const last = storage.get('userinfo')
  const goesOn = last && user && isSameUser(last, user, { binding })
  if (last && !goesOn) void endSession({ keep: [...PHONE_KEYS, ...NEW_TOKENS, ...keep] })

  useUserStore().SET_USERINFO(user)
  storage.set('token', token || user?.phone_user_id || null)
  if (user?.session_key) storage.set('session_key', user.session_key)
  storage.set('set_session_key_time', formatTime(Date.now(), 4))
  // Credentials in the answer have connected the user already.
  if (user && !(goesOn && storage.get('wukong_im_token'))) void connectIm()
}

/**
 * The one teardown behind every sign-out and every switch of backend or environment.
 * Store and storage are empty when it returns; the promise settles when the IM session has closed.
 */
export function endSession({ keep = [] }: { keep?: readonly StorageKey[] } = {}): Promise<void> {
  const imClosed = useWukongImStore().signOut().catch(ignore)
  disownOpenCalls()
  storage.clear({ keep })
  // The stores start again from what storage holds now.
  for (const useStore of [useUserStore, useRootStore, useCartStore, useVideoProgressStore]) useStore().$reset()
  // These hold a customer's address, ID number and health data.
  for (const useStore of Object.values(orderTargetStores)) useStore().reset()
  forgetUnsentLines()
  return imClosed
}

/** The function that it returns tells whether the present session has ended since, be it for another account's. */
export const watchSession = () => watchAccount(apiCatalog.userLogout)

let departures = 0

/**
 * Runs a step of a sign-out. Signed calls that are refused meanwhile force no second sign-out, which would wipe the
 * keys that this one keeps and interrupt its navigation.
 */
export async function whileLeaving<T>(step: () => Promise<T>) {
  departures++
  try {
    return await step()
  } finally {
    departures--
  }
}

/** Ends the session and runs `leave`, which navigates away from the account's pages. */
export function leaveSession<T>(leave: () => Promise<T>, options?: Parameters<typeof endSession>[0]) {
  return whileLeaving(() => {
    void endSession(options)
    return leave()
  })
}

/**
 * Signs the user out because the server or the clock says so; several refused calls make one sign-out. A live or a call
 * goes on without the server, so there the sign-out waits for the first call that is refused afterwards. The login page
 * leads home, unless a page asks for the next sign-in itself.
 */
export function forceLogout(signIn: () => Promise<unknown> = () => reLaunch(LOGIN_PATH), kept: StorageKey[] = []) {
  if (departures || isUserHeld()) return
  // An invitation may come after the session has expired, and waits for the next sign-in. So does a live that still runs.
  const keep: StorageKey[] = ['apiHeader', 'memberSharer', 'live_on_air', ...kept]
  // If nobody was signed in, keep the environment: a link may have chosen it, and the sign-in must happen there.
  if (!hasToken()) keep.push('env_systeam')
  void leaveSession(signIn, { keep })
}

let signingIn: Promise<unknown> | undefined

async function openSignIn() {
  // Whoever has stepped back from the login page is asked first: the page beneath may load at every return, and would open
  // it again for ever.
  const isBack = storage.get('userinfo') && !hasToken()
  disownOpenCalls()
  // Each message that arrives would ask the server for the chats, and so for the sign-in.
  void useWukongImStore().disconnect()
  storage.remove('token', 'Authorization')
  // A link that is followed later ends the session by this.
  storage.set('AuthorizationExpiry', '0')
  if (!isBack) toast('请先登录')
  else if (!(await confirm({ content: '登录已过期，是否重新登录？', confirmText: '去登录' }))) return
  await toPath(LOGIN_PATH, { back: 1 })
}

/** Asks for the sign-in on top of a half-filled form, which the same user finds again as it was. */
function signInOverForm() {
  if (departures || isUserHeld() || isPathOnTop(LOGIN_PATH)) return
  signingIn ??= openSignIn().finally(() => (signingIn = undefined))
}

const renewals = new Set<() => unknown>()

/** While the calling page is open, it signs in again by itself once its session has expired. */
export function renewSessionBy(renew: () => unknown) {
  renewals.add(renew)
  onScopeDispose(() => renewals.delete(renew))
}

/** For a signed call that was refused: nobody is signed in, or no longer. */
export function renewOrLogOut() {
  const renew = [...renewals].pop() ?? (holdsInput() ? signInOverForm : forceLogout)
  renew()
}
