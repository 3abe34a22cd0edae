import { asText } from './loose'

/** The sender of the server's own notices, and the channel that takes heartbeats. */
export const SYSTEM_UID = 'system'

export const isSystemUid = (uid: string) => uid.toLowerCase() === SYSTEM_UID

/** The union id inside a user's IM uid. */
export const withoutImPrefix = (uid: unknown) => asText(uid).replace(/^im:/, '')

export function toImUid(uidOrUnionId: unknown) {
  const unionId = withoutImPrefix(uidOrUnionId)
  return unionId && `im:${unionId}`
}

export const sameImUid = (a: unknown, b: unknown) => toImUid(a) !== '' && toImUid(a) === toImUid(b)

/** The server names a peer's channel with either prefix, or with none. */
export const unionIdOfChannel = (channelId: string) => channelId.replace(/^(channel|im):/, '')

export const normalizeChannelId = (channelId: string) => unionIdOfChannel(channelId.trim()).trim() || channelId.trim()
