import { onScopeDispose } from 'vue'
import type { UserRecord } from '@/api/types/user'
import { confirm, toast } from '@/platform/feedback'
import { HOME_PATH, isPathOpen, LOGIN_PATH, reLaunch, topPage, toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import type { StorageKey } from '@/platform/storageKeys'
import { isLoginDisplayAllowed } from '@/platform/system'
import { useRootStore } from '@/store'
import { useCartStore } from '@/store/cart'
import { holdsInput, isUserHeld } from '@/platform/leadAway'
import { orderTargetStores } from '@/store/orderTargets'
import { forgetUnsentLines } from '@/store/unsentLines'
import { useUserStore } from '@/store/user'
import { useVideoProgressStore } from '@/store/videoProgress'
import { useWukongImStore } from '@/store/wukongIm'
import { ignore, pollUntil } from '@/utils/async'
import { nowText } from '@/utils/clock'
import { asText, sameId } from '@/utils/loose'
import { connectIm } from './imSession'
import { syncLoginDisplay } from './loginDisplay'
import { disownOpenCalls, hasToken } from './request/tokens'

/** These settings belong to the phone, not to the account, so they survive a sign-out. */
export const PUSH_SETTINGS = ['app_push_enabled', 'jpush_asked_after_login'] as const

/**
 * What the next account finds on the phone: its settings, who shared the link by which the app was installed, an invitation
 * that nobody has answered yet, and a live that its anchor must still end.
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
  'live_on_air',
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

  askedOver = undefined
  useUserStore().SET_USERINFO(user)
  storage.set('token', token || user?.phone_user_id || null)
  if (user?.session_key) storage.set('session_key', user.session_key)
  storage.set('set_session_key_time', nowText())
  if (user) void syncLoginDisplay()
  // Credentials in the answer have connected the user already.
  if (user && !(goesOn && storage.get('wukong_im_token'))) void connectIm()
}

/**
 * The one teardown behind every sign-out and every switch of backend or environment.
 * Store and storage are empty when it returns; the promise settles when the IM session has closed.
 */
export function endSession({ keep = [] }: { keep?: readonly StorageKey[] } = {}): Promise<void> {
  const imClosed = useWukongImStore().signOut().catch(ignore)
  endings++
  askedOver = undefined
  disownOpenCalls()
  storage.clear({ keep })
  // The stores start again from what storage holds now.
  for (const useStore of [useUserStore, useRootStore, useCartStore, useVideoProgressStore]) useStore().$reset()
  // These hold a customer's address, ID number and health data.
  for (const useStore of Object.values(orderTargetStores)) useStore().reset()
  forgetUnsentLines()
  return imClosed
}

let endings = 0

/** The function that it returns tells whether the present user has left since. Who only signs in again has not. */
export function watchSession() {
  const before = endings
  return () => endings !== before
}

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

const OPENING = { tries: 50, everyMs: 100 }

/** The page over which the user was asked to sign in, and has not done so since. */
let askedOver: unknown
let asking: Promise<unknown> | undefined

function dropTokens() {
  disownOpenCalls()
  // Each message that arrives would ask the server for the chats, and so for the sign-in.
  void useWukongImStore().disconnect()
  storage.remove('token', 'Authorization')
  // A link that is followed later ends the session by this.
  storage.set('AuthorizationExpiry', '0')
}

/** Whoever signed in by WeChat may be somebody else by phone number, with which an iPhone's login page begins. */
function lastSignIn() {
  const isWechat = storage.get('userinfo')?.union_id && !storage.get('service_login') && isLoginDisplayAllowed()
  return isWechat ? 0 : undefined
}

/**
 * For whoever leaves the login page. Whose session has ended goes on as a guest, at home; only a half-filled form keeps its
 * page. Resolves with whether that was the case. A guest goes back to the page that has asked.
 */
export async function declineSignIn() {
  if (!askedOver || !storage.get('userinfo') || holdsInput()) return false
  await leaveSession(() => reLaunch(HOME_PATH), { keep: PHONE_KEYS })
  return true
}

async function askToSignIn() {
  const page = topPage()
  // The page may send its calls at every return from the login page, which would open again for ever.
  const isBack = askedOver === page
  askedOver = page

  if (!isBack) toast('请先登录')
  else if (!(await confirm({ content: '请先登录', confirmText: '去登录' }))) return declineSignIn()
  await toPath(LOGIN_PATH, { back: 1, loginType: lastSignIn() })
  // Until the page is there, further refusals would open another.
  await pollUntil(() => isPathOpen(LOGIN_PATH), OPENING)
}

const renewals = new Set<() => unknown>()

/** For a page that signs in by itself, as long as it is open. */
export function renewSessionBy(renew: () => unknown) {
  renewals.add(renew)
  onScopeDispose(() => renewals.delete(renew))
}

/**
 * For a signed call that was refused: nobody is signed in, or no longer. Asks for the sign-in on top of the open page. The
 * same user then goes on there, and anybody else starts at home. A live or a call goes on without the server, so there the
 * question waits for the first call that is refused afterwards.
 */
export function forceLogout() {
  const renew = [...renewals].pop()
  if (renew) return void renew()
  if (departures || isUserHeld()) return
  if (hasToken()) dropTokens()
  if (!isPathOpen(LOGIN_PATH)) asking ??= askToSignIn().finally(() => (asking = undefined))
}
