/*
 * Lays a camera picture over the page and plays the part of a live broadcast. `create` places the
 * video element at once, while the camera itself opens only in `start`, after the sandbox's server
 * has accepted the push. `close` undoes all of it.
 */
import { DeviceError } from '@/platform/device/DeviceError'
import type { Frame, PusherService } from '@/platform/device/pusher'
import { pusher as browser } from '@/platform/web/pusher'
import { ignore } from '@/utils/async'
import { element, record } from './sheet'
import { system } from './system'

const LOOK = { position: 'fixed', zIndex: '997', objectFit: 'cover', background: '#333' }

/** A computer without a camera may broadcast too: its picture stays grey. */
const openCamera = () =>
  navigator.mediaDevices.getUserMedia({ video: true }).catch((error: DOMException) => {
    if (error.name !== 'NotFoundError') throw DeviceError.from(error)
    return new MediaStream()
  })

/** Shows the browser's camera above the page, as a phone does. Nothing is sent: viewers get the sandbox's clip. */
export const pusher: PusherService = {
  // Android and iOS have no entry here, so they get undefined, which means no refusal.
  refusal: () => ({ harmony: '鸿蒙系统暂不支持手机开播', web: browser.refusal() })[system.os() as string],

  create(url, frame, onLost) {
    const video = element('video', { ariaLabel: '摄像头画面', autoplay: true, muted: true, playsInline: true })
    let camera: MediaStream | undefined
    let closed = false

    function moveTo(next: Frame) {
      // The keys of the frame serve as CSS property names, so an entry `width: 300` becomes
      // `width: 300px`.
      for (const [side, pixels] of Object.entries(next)) video.style.setProperty(side, `${pixels}px`)
      // The browser pauses a video while its page is covered.
      video.play().catch(ignore)
    }

    const turnOff = () => camera?.getTracks().forEach((track) => track.stop())

    Object.assign(video.style, LOOK)
    moveTo(frame)
    document.querySelector('uni-page')?.append(video)

    async function connect() {
      if (!(await fetch('/media/push', { method: 'POST' })).ok) throw new DeviceError('the stream was refused')
    }

    addEventListener('offline', onLost)

    return {
      async start() {
        await record('pusher.start', { url })
        await connect()
        video.srcObject = camera = await openCamera()
        // `close` may come while the camera is still being opened, when `turnOff` finds no stream
        // yet. Without this check the camera would stay on after the element is gone.
        if (closed) turnOff()
      },
      restart: connect,
      moveTo,
      switchCamera() {
        // Only mirrors the picture, back and forth; the stream stays the same.
        video.style.transform = video.style.transform ? '' : 'scaleX(-1)'
        void record('pusher.switchCamera')
      },
      close() {
        closed = true
        removeEventListener('offline', onLost)
        turnOff()
        video.remove()
        void record('pusher.close')
      },
    }
  },
}
