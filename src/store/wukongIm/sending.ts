import type { ImPayload } from '@/api/types/im'
import { ChannelType, MessageType } from '@/utils/imMessage'
import { isPresent } from '@/utils/loose'
import { connectedClient, refuse, type Connection } from './connection'

export type Sending = ReturnType<typeof createSending>

interface Target {
  channelID: string
  channelType?: number
}

/** Sending over the socket, as live rooms and signals do. Chats between two people go through the REST server. */
export function createSending(connection: Connection) {
  async function send({ channelID, channelType = ChannelType.person }: Target, payload: ImPayload, lacking?: string) {
    const client = connectedClient(connection, 'IM 未连接')
    if (lacking) refuse(connection, lacking)
    try {
      const message = await client.send({ channelID, channelType }, payload)
      connection.SET_LAST_ERROR(null)
      return message
    } catch (error) {
      connection.SET_LAST_ERROR(error)
      throw error
    }
  }

  /** `is_block` marks the text of a muted viewer, which the other viewers' apps then hide. */
  function sendText({ text, is_block, ...target }: Target & { text: string; is_block?: boolean }) {
    const payload = { content: text, type: MessageType.text, ...(isPresent(is_block) && { is_block }) }
    return send(target, payload, target.channelID && isPresent(text) ? undefined : 'channelID 和 text 为必填')
  }

  function sendImage({
    url,
    width = 0,
    height = 0,
    ...target
  }: Target & { url: string; width?: number; height?: number }) {
    const payload = { width, height, url, type: MessageType.image }
    return send(target, payload, target.channelID && url ? undefined : 'channelID 和 url 为必填')
  }

  return { sendText, sendImage }
}
