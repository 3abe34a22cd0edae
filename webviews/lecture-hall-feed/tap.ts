import type { Directive } from 'vue'
import type { Point } from './swipe'

const CLICK_AFTER_TOUCH_MS = 700

/** A video in full screen has the browser's own controls, whose touches also reach the page. */
export const isFullScreen = () => Boolean(document.fullscreenElement)

export function pointOf(event: TouchEvent | MouseEvent): Point {
  const { clientX = 0, clientY = 0 } = ('changedTouches' in event ? event.changedTouches[0] : event) ?? {}
  return { x: clientX, y: clientY }
}

/**
 * A tap is taken from the touch itself, because the click that follows may come too late to start a video.
 * With `isolated`, no swipe starts on the element.
 */
function tapDirective(slopPx: number, isolated: boolean): Directive<HTMLElement, () => void> {
  return {
    mounted(element, { value: onTap }) {
      let from: Point | undefined
      let hasMoved = false
      let touchedAt = -Infinity

      function press(event: TouchEvent | MouseEvent) {
        from = pointOf(event)
        hasMoved = false
      }

      function follow(event: TouchEvent | MouseEvent) {
        const { x, y } = pointOf(event)
        if (from) hasMoved ||= Math.max(Math.abs(x - from.x), Math.abs(y - from.y)) > slopPx
      }

      function release(event: TouchEvent | MouseEvent) {
        follow(event)
        const isTap = !hasMoved && !isFullScreen()
        from = undefined
        hasMoved = false
        if (isTap) onTap()
        return isTap
      }

      element.addEventListener('touchstart', press, { passive: true })
      element.addEventListener('mousedown', press)
      element.addEventListener('touchmove', follow, { passive: true })
      element.addEventListener('touchend', (event) => {
        touchedAt = event.timeStamp
        // Suppress the click that follows, which would hit whatever the tap has just put under the finger.
        if (release(event) && event.cancelable) event.preventDefault()
      })
      element.addEventListener('click', (event) => event.timeStamp - touchedAt > CLICK_AFTER_TOUCH_MS && release(event))

      for (const name of isolated ? ['touchstart', 'mousedown'] : []) {
        element.addEventListener(name, (event) => event.stopPropagation(), { passive: true })
      }
    },
  }
}

export const vVideoTap = tapDirective(12, false)
export const vButtonTap = tapDirective(10, true)
