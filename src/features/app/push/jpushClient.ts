import { hasToken } from '@/common/request/tokens'
import { device } from '@/platform/device'
import type { PushListener } from '@/platform/device/push'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { identityOf, type PushUser } from './identity'
import { log } from './log'
import { handlePushClick } from './pushClick'
import { isAndroidPlatform, isPushEnabled, setPushEnabled } from './pushSwitch'
import { bindPushRegistration } from './registration'

export type PushResult =
  | { ok: true }
  | { ok: false; reason: 'not_android' | 'no_token' | 'init_failed' | 'resume_failed' | 'stop_failed'; error?: unknown }

const Sequence = { tags: 1, alias: 2, mobileNumber: 3 } as const

let started = false
let listening = false
/** The account that the client was last told about. */
let owner: PushUser = {}

const onPushEvent: PushListener = (event, data) => {
  if (event === 'onConnected') {
    log.info('【极光推送】连接成功')
    const user = storage.get('userinfo') ?? owner
    void bindPushRegistration(user)
    // What the client was told before it had connected may never have reached the service.
    if (hasToken()) identify(user)
  } else {
    log.info('【极光推送】点击通知')
    void handlePushClick(data)
  }
}

function listen() {
  if (!listening) device.push.listen(onPushEvent)
  listening = true
}

/** A tap that launched the app is delivered only once a listener has been added. */
export function listenForPushTaps() {
  try {
    if (isAndroidPlatform() && isPushEnabled()) listen()
  } catch (error) {
    log.error('【极光推送】初始化失败', error)
  }
}

/** Tells the client whom it serves. An empty value takes back what an earlier account had set, maybe in an earlier run. */
function identify(user: PushUser) {
  const { alias, mobileNumber, tags } = identityOf(user)
  if (!alias) return
  device.push.setAlias(Sequence.alias, alias)
  device.push.setMobileNumber(Sequence.mobileNumber, mobileNumber)
  device.push.setTags(Sequence.tags, tags)
  owner = user
}

function switchTo(user: PushUser) {
  const previous = identityOf(owner).alias
  if (identityOf(user).alias === previous) return
  identify(user)
  // The first account is bound once the client connects; a running client fires no such event.
  if (previous) void bindPushRegistration(user)
}

/** Starts the client once a run. Returns whether it has started. */
function initPush(): boolean {
  if (started) return true
  try {
    void device.push.requestPermission()
    device.push.setDebug(false)
    listen()
    device.push.start()
    started = true
  } catch (error) {
    log.error('【极光推送】初始化失败', error)
  }
  return started
}

export function resumePush(user: PushUser): PushResult {
  if (!isAndroidPlatform()) return { ok: false, reason: 'not_android' }
  if (!hasToken()) return { ok: false, reason: 'no_token' }
  if (!initPush()) return { ok: false, reason: 'init_failed' }
  try {
    // First of all: a stopped client ignores whatever else it is told.
    device.push.resume()
    switchTo(user)
    return { ok: true }
  } catch (error) {
    return { ok: false, reason: 'resume_failed', error }
  }
}

/** After an account switch: notifications for the previous account must no longer reach this phone. */
export function syncPushAccount(user: PushUser) {
  if (isPushEnabled()) resumePush(user)
}

export function stopPush(): PushResult {
  if (!isAndroidPlatform()) return { ok: false, reason: 'not_android' }
  try {
    log.info('[关闭极光推送]')
    device.push.stop()
    return { ok: true }
  } catch (error) {
    return { ok: false, reason: 'stop_failed', error }
  }
}

/** Called after every sign-in. The first on a device switches push on; a user who has switched it off since is left alone. */
export function askPushAfterLogin(user: PushUser) {
  if (!isAndroidPlatform()) return
  if (isPushEnabled()) resumePush(user)
  else if (!storage.get('jpush_asked_after_login')) void optIn(user)
}

async function optIn(user: PushUser) {
  storage.set('jpush_asked_after_login', true)
  const running = resumePush(user).ok
  setPushEnabled(running)
  if (!running) return toast('开启推送失败，请稍后在设置中重试')

  // Push is stopped again once bound: the app is in front, and push runs only in the background.
  const bound = await bindPushRegistration(user)
  if (bound && !stopPush().ok) log.warn('【极光推送】自动关闭推送失败')
}
