import { getAppDisplayName } from '@/common/editions'
import { getShareCodeEnvSuffix, parseEnvId } from '@/common/environments'
import { storage } from '@/platform/storage'

/** Our own codes open with these two signs, which tell them from a plain "!" in the title. */
const CODE_OPENING = '！!'

/** The text with which a scene code travels to another phone by the clipboard. */
export function writeKouling(code: string) {
  storage.set('own_scene_code', code)
  const app = getAppDisplayName()
  return `【${app}】长按复制打开${app}App，健康分享课程${CODE_OPENING}${code}!${getShareCodeEnvSuffix()}`
}

/** Whoever has copied a code to send it on comes back with it on the clipboard, and needs no invitation. */
export const isOwnCode = (code: string) => storage.get('own_scene_code') === code

export const parseEnvTagFromKouling = (text: string) => parseEnvId(/@([1-3])$/.exec(text.trimEnd())?.[1])

/** The scene code inside a copied share code; "" when the text holds none. */
export function parseCodeFromKouling(text: string) {
  const from = Math.max(0, text.lastIndexOf(CODE_OPENING))
  return /!(.*?)!/.exec(text.slice(from))?.[1] ?? ''
}
