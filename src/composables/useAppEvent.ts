import { onScopeDispose } from 'vue'
import { on, type AppEvent, type Listener } from '@/platform/events'

/** Hears a global event as long as the page or component lives, and removes only its own listener. */
export function useAppEvent<E extends AppEvent>(event: E, listener: Listener<E>) {
  // Wrapped, since another page may have given the same function.
  const stop = on(event, (...payload) => listener(...payload))
  onScopeDispose(stop)
  return stop
}
