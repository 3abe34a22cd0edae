/** Has the given members; any other is a function that does nothing, and so on down. */
export function inert(members: object = {}): unknown {
  return new Proxy(() => undefined, {
    apply: () => inert(),
    get(_, name) {
      if (name in members) return Reflect.get(members, name)
      if (name === Symbol.toPrimitive || name === 'toJSON') return () => ''
      return typeof name === 'symbol' || /^(then|nvue|loaded|__.*)$/.test(name) ? undefined : inert()
    },
    set: (_, name, value) => Reflect.set(members, name, value),
  })
}
