import { createLogger } from '@/utils/logger'
import { asNumber, asRecord } from '@/utils/loose'
import { callUni } from '../callUni'
import type { Frame, PusherService } from '../device/pusher'
import { system } from './system'

const ID = 'cjLivePusherNative'
const CAPTURE = { mode: 'HD', muted: false, 'enable-camera': true, 'enable-mic': true, 'device-position': 'front' }

const log = createLogger('livePusher')

const stylesOf = ({ top, left, width, height }: Frame): PlusVideoLivePusherStyles => ({
  top: `${top}px`,
  left: `${left}px`,
  width: `${width}px`,
  height: `${height}px`,
  position: 'absolute',
})

/** An iPhone gives up with this state, after some tries of its own. Android reports an error instead. */
const GAVE_UP = -1307
/** The errors by which the user has refused camera or microphone. */
const REFUSED = [1001, 1002]

const codeOf = (event: unknown) => asNumber(asRecord(asRecord(event).detail).code)

/** An iPhone asks for each only once, and a pusher without them may never answer. */
function isRefusedByIphone() {
  if (system.os() !== 'ios') return false
  const { cameraAuthorized, microphoneAuthorized } = uni.getAppAuthorizeSetting()
  return [cameraAuthorized, microphoneAuthorized].includes('denied')
}

export const pusher: PusherService = {
  refusal() {
    if (system.os() === 'harmony') return '鸿蒙系统暂不支持手机开播'
    return isRefusedByIphone() ? '需要相机和麦克风权限才能开播' : undefined
  },

  create(url, frame, onLost) {
    const pageWindow = getCurrentPages().pop()?.$getAppWebview?.()
    if (!pageWindow) throw new Error('the page has no native window')

    plus.video.getLivePusherById(ID)?.close()
    const view = plus.video.createLivePusher(ID, { url, ...CAPTURE, ...stylesOf(frame) })
    try {
      // A window takes any native view, as the framework's own <live-pusher> shows; the types name only two kinds.
      pageWindow.append(view as unknown as PlusNativeObjView)
      view.addEventListener('statechange', (event) => {
        const code = codeOf(event)
        if (code < 0) log.warn('statechange', code)
        if (code === GAVE_UP) onLost()
      })
      view.addEventListener('error', (event) => {
        log.warn('error', codeOf(event))
        if (!REFUSED.includes(codeOf(event))) onLost()
      })
    } catch (error) {
      view.close()
      throw error
    }

    const start = () => callUni<void>(({ success, fail }) => view.start(success, fail as () => void))

    return {
      start,
      async restart() {
        view.stop({ preview: true })
        await start()
      },
      moveTo: (next) => view.setStyles(stylesOf(next)),
      switchCamera: () => view.switchCamera(),
      close() {
        try {
          view.stop({ preview: false })
        } finally {
          // This drops the listener too; there is no call that removes one.
          view.close()
        }
      },
    }
  },
}
