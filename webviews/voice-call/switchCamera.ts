import { log } from './log'
import type { Camera } from './rtc/RtcClient'

/** Moves on to the next camera, after the last to the first. Resolves with the reason when it cannot. */
export async function switchLocalCamera(camera: Camera | undefined, mount: HTMLElement) {
  if (!camera?.setDevice) return '当前环境不支持切换摄像头'
  try {
    const ids = await camera.listDeviceIds()
    const current = Math.max(ids.indexOf(camera.deviceId() ?? ''), 0)
    const next = ids[(current + 1) % ids.length]
    if (ids.length < 2 || next === undefined) return '仅检测到一台摄像头'
    await camera.setDevice(next)
    camera.play(mount)
    return undefined
  } catch (error) {
    log.warn('switchCamera', error)
    return '切换失败'
  }
}
