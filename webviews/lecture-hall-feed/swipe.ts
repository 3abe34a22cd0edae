import { reactive } from 'vue'
import { createTimers } from '@/utils/timers'
import type { Deck } from './deck'
import type { Direction } from './feedList'

/** The share of the screen's height that a drag must reach to change the item. */
const SWIPE_RATIO = 0.22
const LOCK_PX = 8
const DRAG_PAST_END = 0.25
/** A slide ends with its transition, or at the latest after this. */
const SLIDE_LIMIT_MS = 400

export interface Point {
  x: number
  y: number
}

interface Gesture {
  from: Point
  chromeBase: number
  axis?: 'horizontal' | 'vertical'
  primedFor?: Direction
  hasAskedForMore?: boolean
}

type SwipeDeck = Pick<Deck, 'canGo' | 'prime' | 'commit' | 'ensureCurrentPlay' | 'prefetch'>

/** A finger that moves up pulls the next item in. */
const directionOf = (dy: number): Direction => (dy < 0 ? 1 : -1)

/** A vertical drag changes the item; a horizontal one slides the texts and buttons (the chrome) away and back. */
export function createSwipe(deck: SwipeDeck, size: { width: number; height: number }) {
  const track = reactive({ offset: 0, isSliding: false })
  const chrome = reactive({ offset: 0, isAnimated: false, isHidden: false })
  const timers = createTimers()
  let gesture: Gesture | undefined
  let afterSlide: (() => void) | undefined

  function placeChrome(isHidden: boolean, isAnimated: boolean) {
    Object.assign(chrome, { isHidden, isAnimated, offset: isHidden ? size.width : 0 })
  }

  /** The direction in which letting go would change the item. */
  function reachedDirection() {
    const direction = directionOf(track.offset)
    return Math.abs(track.offset) >= size.height * SWIPE_RATIO && deck.canGo(direction) ? direction : undefined
  }

  function start(from: Point) {
    if (!track.isSliding) gesture = { from, chromeBase: chrome.offset }
  }

  function lockAxis(active: Gesture, dx: number, dy: number) {
    if (Math.abs(dx) < LOCK_PX && Math.abs(dy) < LOCK_PX) return undefined
    if (Math.abs(dx) > Math.abs(dy)) return 'horizontal'
    if (deck.canGo(directionOf(dy))) return 'vertical'
    // The page for this end may have failed to load.
    if (!active.hasAskedForMore) void deck.prefetch()
    active.hasAskedForMore = true
    return undefined
  }

  /** Returns whether the movement was used. */
  function move({ x, y }: Point) {
    if (!gesture) return false
    const [dx, dy] = [x - gesture.from.x, y - gesture.from.y]
    gesture.axis ??= lockAxis(gesture, dx, dy)

    if (gesture.axis === 'horizontal') {
      chrome.isAnimated = false
      chrome.offset = Math.min(Math.max(gesture.chromeBase + dx, 0), size.width)
    } else if (gesture.axis === 'vertical') {
      track.offset = deck.canGo(directionOf(dy)) ? dy : dy * DRAG_PAST_END
      const direction = reachedDirection()
      if (direction && !gesture.primedFor) deck.prime((gesture.primedFor = direction))
    }
    return gesture.axis !== undefined
  }

  function end() {
    const { axis, primedFor } = gesture ?? {}
    gesture = undefined
    if (axis === 'horizontal') placeChrome(chrome.offset > size.width / 2, true)
    if (axis !== 'vertical') return

    const direction = reachedDirection()
    if (!direction) return slideTo(0, deck.ensureCurrentPlay)
    if (primedFor !== direction) deck.prime(direction)
    slideTo(-direction * size.height, () => {
      placeChrome(false, false)
      deck.commit(direction)
    })
  }

  function slideTo(offset: number, then: () => void) {
    Object.assign(track, { offset, isSliding: true })
    afterSlide = then
    timers.after(SLIDE_LIMIT_MS, endSlide)
  }

  function endSlide() {
    if (!track.isSliding) return
    timers.clear()
    Object.assign(track, { offset: 0, isSliding: false })
    afterSlide?.()
  }

  /** Brings the chrome back if it is away, and returns whether it was. */
  function recallChrome() {
    const isAway = chrome.isHidden || chrome.offset > LOCK_PX
    if (isAway) placeChrome(false, true)
    return isAway
  }

  return {
    track,
    chrome,
    start,
    move,
    end,
    endSlide,
    recallChrome,
    fitChrome: () => placeChrome(chrome.isHidden, false),
    isMoving: () => track.isSliding || gesture?.axis === 'vertical',
  }
}
