/*
 * Wraps the native push plugin and turns its events into the two that the listener knows,
 * `onConnected` and `onClickMessage`. The plugin is looked up at each call, so a build without it
 * fails when push is used and not on import.
 */
import { ignore } from '@/utils/async'
import { callUni } from '../callUni'
import { DeviceError } from '../device/DeviceError'
import type { PushService } from '../device/push'

const CLIENT_PLUGIN = 'JG-JPush'

interface NotificationEvent {
  notificationEventType: string
  /** The notification's raw fields, `deeplink` among them. */
  android?: object
}

interface JPushPlugin {
  setLoggerEnable(enabled: boolean): void
  addConnectEventListener(listener: (event: { connectEnable: boolean }) => void): void
  addNotificationListener(listener: (event: NotificationEvent) => void): void
  initJPushService(): void
  getRegistrationID(callback: (result: { registerID?: string }) => void): void
  setAlias(options: { sequence: number; alias: string }): void
  deleteAlias(options: { sequence: number }): void
  setMobileNumber(options: { sequence: number; mobileNumber: string }): void
  updateTags(options: { sequence: number; tags: string[] }): void
  cleanTags(options: { sequence: number }): void
  setBadge(count: number): void
  stopPush(): void
  resumePush(): void
}

/**
 * Throws an `unavailable` error without the plugin. Most methods pass that on at once, but in
 * `registrationId` it rejects the promise, because it is thrown inside the executor.
 */
function client() {
  const plugin: JPushPlugin | undefined = uni.requireNativePlugin(CLIENT_PLUGIN)
  if (!plugin) throw new DeviceError(`缺少原生插件 ${CLIENT_PLUGIN}`, 'unavailable')
  return plugin
}

export const push: PushService = {
  async requestPermission() {
    // The outcome of the request is ignored, since the setting read afterwards decides. Anything
    // but `denied` counts as permission, even a state that is still undecided.
    await callUni(({ success, fail }) =>
      plus.android.requestPermissions(['android.permission.POST_NOTIFICATIONS'], success, fail),
    ).catch(ignore)
    return uni.getAppAuthorizeSetting().notificationAuthorized !== 'denied'
  },

  setDebug: (enabled) => client().setLoggerEnable(enabled),

  listen(listener) {
    // Losing the connection is reported by the same event with `connectEnable` false, and is not
    // passed on.
    client().addConnectEventListener(({ connectEnable }) => connectEnable && listener('onConnected'))
    client().addNotificationListener((event) => {
      // Other notification events are dropped. The raw Android fields are lifted to the top level,
      // where the event's own fields win if names clash.
      if (event.notificationEventType === 'notificationOpened')
        listener('onClickMessage', { ...event.android, ...event })
    })
  },

  start: () => client().initJPushService(),
  registrationId: () =>
    new Promise((resolve) => client().getRegistrationID(({ registerID = '' }) => resolve(registerID))),
  // An empty alias deletes the present one, and likewise an empty list of tags below clears them
  // all.
  setAlias: (sequence, alias) => (alias ? client().setAlias({ sequence, alias }) : client().deleteAlias({ sequence })),
  setMobileNumber: (sequence, mobileNumber) => client().setMobileNumber({ sequence, mobileNumber }),
  setTags: (sequence, tags) =>
    tags.length ? client().updateTags({ sequence, tags }) : client().cleanTags({ sequence }),

  clearBadge() {
    // The plugin and the runtime each have a badge call, and both are set to 0.
    client().setBadge(0)
    plus.runtime.setBadgeNumber(0)
  },

  stop: () => client().stopPush(),
  resume: () => client().resumePush(),
}
