export interface Emitter<Events extends Record<keyof Events, unknown[]>> {
  /** Listeners run in the order in which they were added. Returns the function that removes this one. */
  on<Name extends keyof Events>(name: Name, listener: (...values: Events[Name]) => unknown): () => void
  emit<Name extends keyof Events>(name: Name, ...values: Events[Name]): void
}

/** A listener that throws is reported to `onError` and does not keep the event from the others. */
export function createEmitter<Events extends Record<keyof Events, unknown[]>>(
  onError: (error: unknown, name: keyof Events) => void,
): Emitter<Events> {
  const listeners: { [Name in keyof Events]?: Set<(...values: Events[Name]) => unknown> } = {}

  return {
    on(name, listener) {
      const group = listeners[name] ?? new Set()
      listeners[name] = group.add(listener)
      return () => void group.delete(listener)
    },
    emit(name, ...values) {
      listeners[name]?.forEach((listener) => {
        try {
          listener(...values)
        } catch (error) {
          onError(error, name)
        }
      })
    },
  }
}
