/*
 * Turns message bodies from the history and the live connection into lines for display. Both ways
 * end in `createLine`, which decodes the body and adds an id; `lineOfLiveMessage` first gathers
 * the body from the places where a live message may keep it.
 */
import type { ChatLine } from '@/api/types/chat'
import type { ImMessage, ImPayload } from '@/api/types/im'
import { callMessagePreview } from '@/utils/callSignal'
import { parseServerTime } from '@/utils/date'
import { IMAGE_MARK, MessageType, readContent } from '@/utils/imMessage'
import { asRecord, asText, firstText } from '@/utils/loose'
import { readShareCard } from '@/utils/shareCard'

export interface MessageBody {
  type: ImPayload['type']
  /** Of a file, its name. */
  text: string
  url?: string
}

type Decoded = Pick<ChatLine, 'msgType' | 'content' | 'imageUrl' | 'shareObj'>

/**
 * An image and a receipt map to an empty string, which `??` lets through; a type missing here
 * becomes '[消息]'.
 */
const TEXT_OF_TYPE: Partial<Record<number, (text: string) => string>> = {
  [MessageType.image]: () => '',
  [MessageType.emoji]: () => '[表情]',
  [MessageType.callSignal]: callMessagePreview,
  [MessageType.file]: (name) => (name ? `[文件] ${name}` : '[文件]'),
  [MessageType.notice]: (text) => text,
  [MessageType.readReceipt]: () => '',
}

function decodeText(text: string): Decoded {
  const shareObj = readShareCard(text)
  const content = shareObj ? `[${shareObj.label}] ${shareObj.title}` : text
  return { msgType: MessageType.text, content, imageUrl: '', shareObj }
}

export function decodeChatContent({ type, text, url = '' }: MessageBody): Decoded {
  if (type === MessageType.broadcast) {
    // An image in a broadcast keeps the text type and shows itself by `imageUrl` alone, so test
    // that and not `msgType`.
    return text.startsWith(IMAGE_MARK) ? { ...decodeText(''), imageUrl: url } : decodeText(text)
  }
  if (!type || type === MessageType.text) return decodeText(text)
  const content = TEXT_OF_TYPE[type]?.(text) ?? '[消息]'
  return { msgType: type, content, imageUrl: type === MessageType.image ? url : '' }
}

/**
 * Shared by all chats, so that ids stay unique while the app runs.
 */
let linesMade = 0

/** `origin` only makes the id readable. */
export function createLine(origin: string, body: MessageBody, fields: Omit<ChatLine, 'id' | keyof Decoded>): ChatLine {
  return { id: `${origin}-${++linesMade}`, ...decodeChatContent(body), ...fields }
}

export function lineOfLiveMessage(message: ImMessage, isOwn: boolean) {
  const { type, text, payload } = readContent(message)
  const outer = asRecord(message.content)
  // Where the content is a plain string, `text` is the file's name; otherwise the payload's
  // `file_name` goes before the one outside it.
  const fileName = typeof message.content === 'string' ? text : asText(payload.file_name ?? outer.file_name)
  return createLine(
    'msg',
    { type, text: type === MessageType.file ? fileName : text, url: firstText(payload.url, outer.url) },
    { flow: isOwn ? 'out' : 'in', avatar: message.avatar ?? '', time: parseServerTime(message.timestamp) ?? 0 },
  )
}

export const isReceipt = (line: ChatLine) => line.msgType === MessageType.readReceipt
