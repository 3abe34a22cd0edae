import { onScopeDispose, shallowReactive } from 'vue'

/** What closes each open layer, the uppermost last. */
const layers = shallowReactive(new Set<() => void>())

/** For a layer that is open as long as its component. The phone's back key closes it in place of leaving the page. */
export function useLayer(close: () => void) {
  layers.add(close)
  onScopeDispose(() => layers.delete(close))
}

export const hasLayer = () => layers.size > 0
export const closeTopLayer = () => [...layers].pop()?.()
