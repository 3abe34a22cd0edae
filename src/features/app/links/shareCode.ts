import { parseEnvId } from '@/common/environments'

/** Our own codes open with these two signs, which tell them from a plain "!" in the title. */
const CODE_OPENING = '！!'

export const parseEnvTagFromKouling = (text: string) => parseEnvId(/@([1-3])$/.exec(text.trimEnd())?.[1])

/** The scene code inside a copied share code; "" when the text holds none. */
export function parseCodeFromKouling(text: string) {
  const from = Math.max(0, text.lastIndexOf(CODE_OPENING))
  return /!(.*?)!/.exec(text.slice(from))?.[1] ?? ''
}
