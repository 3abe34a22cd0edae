export { askPushAfterLogin, resumePush, stopPush, syncPushAccount, type PushResult } from './jpushClient'
export { isAndroidPlatform, isPushEnabled, setPushEnabled } from './pushSwitch'
