import { decodeValue, splitAddress } from '@/utils/url'

export type CallQuery = ReturnType<typeof readCallQuery>

/** Tokens are Base64, so their "+" is no space. */
function readToken(value = '') {
  try {
    return decodeURIComponent(value)
  } catch {
    return ''
  }
}

export function readCallQuery(search: string) {
  const { query } = splitAddress(search, { decode: false })
  const text = (key: string) => decodeValue((query[key] ?? '').replace(/\+/g, ' '))
  const uid = text('uid') || '1'
  return {
    appId: text('appId'),
    channel: text('channel'),
    /** The token was issued for a numeric id; the service would treat the same digits as text as another user. */
    uid: /^\d+$/.test(uid) ? Number(uid) : uid,
    token: readToken(query.token),
    peerName: text('peerName') || '对方',
    peerAvatar: text('peerAvatar'),
    isVideo: text('callMode') === 'video',
  }
}

/** For the log: without the token and the App ID. */
export function describeQuery({ appId, token, peerAvatar, ...harmless }: CallQuery) {
  return JSON.stringify({
    ...harmless,
    hasAppId: Boolean(appId),
    token: token ? `${token.length} chars` : '(empty)',
    peerAvatar: peerAvatar ? '(有头像 URL)' : '(无)',
  })
}
