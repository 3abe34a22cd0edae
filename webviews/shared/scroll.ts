/** For a scroll event: how many px of the content lie below what shows. */
export function distanceToEnd({ target }: Event) {
  const { scrollHeight, clientHeight, scrollTop } = target as HTMLElement
  return scrollHeight - clientHeight - scrollTop
}
