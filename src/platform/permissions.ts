import { createLogger } from '@/utils/logger'
import { device } from './device'
import type { Permission } from './device/permissions'
import { confirm } from './feedback'
import { isAndroid } from './system'

const log = createLogger('permissions')

/** Only Android asks ahead of time; the other systems ask by themselves at the first use. */
async function request(permission: Permission, refusal: string) {
  if (isAndroid() && !(await device.permissions.request(permission))) throw new Error(refusal)
}

// Android asks no more once the user has refused twice, so a refusal has to lead to the settings.
export const requestAlbumPermission = () => request('album', '用户拒绝相册权限')
export const requestCameraPermission = () =>
  request('camera', '用户拒绝拍照权限').catch((error: unknown) => {
    log.error('拍照失败', error)
    throw error
  })
export const requestMicrophonePermission = () => request('microphone', '用户拒绝麦克风权限')

/** Resolves with whether the user has gone to the settings. */
async function offerSettings(content: string) {
  const goes = await confirm({ title: '提示', content })
  if (goes) device.permissions.openSettings()
  return goes
}

/** For a picture that the album has refused to take. */
export const offerAlbumSettings = () => offerSettings('需要对相册进行授权才能保存')
export const showAlbumPermissionModal = () => offerSettings('需要相册/拍照权限才能使用此功能，是否去设置中开启？')
export const offerNotificationSettings = () => offerSettings('需要通知权限才能收到消息推送，是否去设置中开启？')
