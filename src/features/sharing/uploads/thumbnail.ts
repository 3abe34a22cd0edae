import { settings } from '@/common/settings'
import { defaultSharePicture } from '@/features/sharing/share/defaultPictures'

const THUMBNAIL_SIZE = 'w_750,h_600'
const COVER_SIZE = 'w_500,h_400'
const THUMBNAIL_QUERY = `x-oss-process=image/resize,${THUMBNAIL_SIZE},m_fill/quality,q_70/format,webp`

const hostOf = (address: string) => /^[a-z][a-z\d+.-]*:\/\/(?:[^/?#]*@)?([^/?#:]+)/i.exec(address)?.[1] ?? ''

/** The address of a small rendition, for pictures that our storage can resize; any other address stays as it is. */
export function toOssThumbnailUrl(url: string | null | undefined) {
  const address = url?.trim() ?? ''
  if (/x-oss-process=/i.test(address)) return address

  const host = hostOf(address).toLowerCase()
  const resizable = [settings.ownDomain, settings.ossDomain].some(
    (domain) => domain && host.includes(domain.toLowerCase()),
  )
  return resizable ? `${address.split('?')[0]}?${THUMBNAIL_QUERY}` : address
}

/** The cover of a card in WeChat, which drops the card without a word if its cover is missing or too large. */
export const toCardCover = (url: string | undefined, otherwise = defaultSharePicture) =>
  toOssThumbnailUrl(url?.trim() || otherwise).replace(THUMBNAIL_SIZE, COVER_SIZE)
