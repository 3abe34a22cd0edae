import { asRecord } from '@/utils/loose'

/**
 * Tells whether the web view forbade playing. A request also fails when a pause or a new source overtakes it,
 * or when the stream is broken; the element's events report those.
 */
export async function isPlayRefused(video: HTMLVideoElement) {
  try {
    await video.play()
    return false
  } catch (error) {
    return asRecord(error).name === 'NotAllowedError'
  }
}

/** Some web views judge by the property, some by the attribute. */
export function setMuted(video: HTMLVideoElement, muted: boolean) {
  video.muted = muted
  video.defaultMuted = muted
}

/** Plays with sound if that is allowed, else muted. Resolves with true if even that was refused. */
export async function isLiveAutoplayRefused(video: HTMLVideoElement) {
  setMuted(video, false)
  if (!(await isPlayRefused(video))) return false
  setMuted(video, true)
  return isPlayRefused(video)
}
