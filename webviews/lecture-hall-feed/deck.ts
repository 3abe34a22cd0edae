import { ref } from 'vue'
import { ignore } from '@/utils/async'
import { createTimers } from '@/utils/timers'
import type { Direction, FeedList } from './feedList'
import { Panel } from './Panel'
import type { FeedSource } from './source'

/** Web views limit playback just after a switch, so the current video is asked to play again. */
const PLAY_RETRIES_MS = [100, 320, 720]
const SIDES = [-1, 1] as const

export type Deck = ReturnType<typeof createDeck>

/** Three panels that take turns at showing the previous, the current and the next item, however long the list. */
export function createDeck(list: FeedList, source: FeedSource) {
  const panels = [new Panel(), new Panel(), new Panel()] as const
  const retries = createTimers()
  /** The index of the panel in the middle. */
  const middle = ref(1)
  /** The neighbour that was started during a drag. */
  let primed: Panel | undefined

  const panelAt = (offset: -1 | 0 | 1) => panels[(middle.value + offset + 3) % 3] as Panel

  /** -1 above the screen, 0 on it, 1 below it. */
  const offsetOf = (panel: Panel) => ((panels.indexOf(panel) - middle.value + 4) % 3) - 1

  async function play(panel: Panel, options?: { again: boolean }) {
    const { item } = panel.state
    if (!item) return
    if (item.link) return panel.play()

    Object.assign(item, await source.fetchDetail(item.id, options).catch(ignore))
    // By now the user may have swiped on, and the panel may hold another item.
    if (panel.state.item !== item) return
    if (panel === panelAt(0) || panel === primed) panel.play()
    else panel.load()
  }

  function playAlone(options?: { again: boolean }) {
    primed = undefined
    for (const side of SIDES) panelAt(side).pause()
    void play(panelAt(0), options)
  }

  function ensureCurrentPlay() {
    retries.clear()
    playAlone()
    // Without an address there is nothing to retry, and a failed detail would be asked for each time.
    for (const ms of PLAY_RETRIES_MS) retries.after(ms, () => panelAt(0).state.item?.link && playAlone())
  }

  /** Binds only the panels that show the wrong item: one that shows the right item may be sliding in. */
  function bindMissing() {
    for (const offset of [0, ...SIDES] as const) {
      const [panel, item] = [panelAt(offset), list.at(offset)]
      if (panel.state.item !== item) panel.bind(item)
    }
  }

  const prefetch = () => list.prefetch(bindMissing)

  return {
    panels,
    offsetOf,
    prefetch,
    ensureCurrentPlay,
    canGo: (direction: Direction) => list.at(direction) !== undefined,

    show() {
      bindMissing()
      ensureCurrentPlay()
    },

    /** Starts the incoming video while the finger is still down. */
    prime(direction: Direction) {
      retries.clear()
      primed = panelAt(direction)
      void play(primed)
    },

    commit(direction: Direction) {
      list.step(direction)
      middle.value = (middle.value + direction + 3) % 3
      for (const side of SIDES) panelAt(side).bind(list.at(side))
      ensureCurrentPlay()
      void prefetch()
    },

    /** Plays at the user's tap. If the item's detail had no video address, it is fetched again. */
    playCurrent: () => playAlone({ again: true }),

    pauseCurrent() {
      retries.clear()
      panelAt(0).pause()
    },
  }
}
