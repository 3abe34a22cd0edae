/*
 * Asks for what a call needs, the microphone first and then the camera for video, and turns a
 * refusal into a modal by looking for telltale words in the error's message.
 */
import { requestCameraPermission, requestMicrophonePermission } from '@/platform/permissions'
import { asRecord, asText } from '@/utils/loose'
import type { Call } from './callQuery'

export async function requestCallPermissions({ isVideo }: Call) {
  await requestMicrophonePermission()
  if (isVideo) await requestCameraPermission()
}

/** The modal that explains a refused permission; undefined for any other failure. */
export function permissionNotice(error: unknown, { kind }: Call) {
  const message = asText(asRecord(error).message)
  // Checked first, so a message that names both devices gets the microphone modal.
  if (message.includes('麦克风')) {
    const content = `${kind}通话需要使用麦克风，请在系统设置中允许本应用使用麦克风后重试。`
    return { title: '需要麦克风权限', content }
  }
  if (/拍照|相机|CAMERA/.test(message)) {
    return { title: '需要相机权限', content: '视频通话需要使用摄像头，请在系统设置中允许本应用使用相机后重试。' }
  }
  return undefined
}
