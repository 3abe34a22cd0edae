/**
 * Windows of one origin share local storage, and so a sign-in. The agents' console and the staff's phone are therefore
 * served under names of their own. Browsers resolve every name under .localhost to this machine.
 */
export const OTHER_NAMES = ['workbench', 'staff'] as const

export function originNamed(name: (typeof OTHER_NAMES)[number], sandboxUrl: string) {
  const url = new URL(sandboxUrl)
  url.hostname = `${name}.localhost`
  return url.origin
}
