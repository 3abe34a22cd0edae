import { computed, onScopeDispose, shallowReactive } from 'vue'
import { useVoiceCallStore } from '@/store/voiceCall'

/** The open pages that play, the newest last. */
const players = shallowReactive<symbol[]>([])

/**
 * For a page that plays: whether it must be silent, since a call or a newer page that plays lies above it. A phone plays on
 * under other pages.
 */
export function useSilenced() {
  const self = Symbol('player')
  players.push(self)
  onScopeDispose(() => players.splice(players.indexOf(self), 1))
  return computed(() => useVoiceCallStore().isCallOpen || players[players.length - 1] !== self)
}
