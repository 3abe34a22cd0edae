import { createLogger } from '@/utils/logger'
import { device } from './device'
import type { Permission } from './device/permissions'
import { confirm } from './feedback'
import { isAndroid } from './system'

const log = createLogger('permissions')

/** Only Android asks ahead of time; the other systems ask by themselves at the first use. */
async function request(permission: Permission, refusal: string, onFailure?: (error: unknown) => unknown) {
  if (!isAndroid()) return
  const granted = await device.permissions.request(permission).catch((error: unknown) => {
    onFailure?.(error)
    throw error
  })
  if (!granted) throw new Error(refusal)
}

export const requestAlbumPermission = () => request('album', '用户拒绝相册权限', showAlbumPermissionModal)

export const requestCameraPermission = () =>
  request('camera', '用户拒绝拍照权限', (error) => log.error('拍照失败', error))

export const requestMicrophonePermission = () => request('microphone', '用户拒绝麦克风权限')

/** For a picture that the album has refused to take. */
export async function offerAlbumSettings() {
  if (await confirm({ title: '提示', content: '需要对相册进行授权才能保存' })) device.permissions.openSettings()
}

export async function showAlbumPermissionModal() {
  if (await confirm({ title: '提示', content: '需要相册/拍照权限才能使用此功能，是否去设置中开启？' })) {
    device.permissions.openSettings()
  }
}
