import { nextTick, reactive, ref } from 'vue'
import { useGlobal } from '@/composables/useGlobal'
import { usePageTimer } from '@/composables/usePageTimer'
import { measureFrame } from '@/platform/page'

const CHECK_AFTER_MS = 100
const SCROLL_MS = 350
const TOLERANCE_PX = 10

/** The last section whose top has reached the tab bar, else the first. */
function sectionAt(tops: (number | undefined)[], barBottom: number) {
  const reached = tops.map((top) => top !== undefined && top <= barBottom + TOLERANCE_PX)
  return Math.max(reached.lastIndexOf(true), 0)
}

/** Tabs that scroll to their sections and follow the scrolling. All are named by their element ids. */
export function useSectionTabs(barId: string, sectionIds: readonly string[]) {
  const active = ref(sectionIds[0] ?? '')
  const target = ref('')
  const page = useGlobal()
  const timers = usePageTimer()
  let checking = false
  let unlock: (() => void) | undefined

  async function scrollTo(id: string) {
    // The tap's own scroll passes other sections, whose tabs must not light up on the way.
    unlock?.()
    unlock = timers.after(SCROLL_MS, () => (unlock = undefined))
    target.value = ''
    await nextTick()
    target.value = id
  }

  async function check() {
    const [bar, ...sections] = await Promise.all([barId, ...sectionIds].map((id) => measureFrame(`#${id}`, page)))
    const tops = sections.map((frame) => frame?.top)
    active.value = sectionIds[sectionAt(tops, bar ? bar.top + bar.height : 0)] ?? ''
    checking = false
  }

  function follow() {
    if (unlock || checking) return
    checking = true
    timers.after(CHECK_AFTER_MS, check)
  }

  return reactive({ active, target, scrollTo, follow })
}
