import { settings } from '@/common/settings'

const THUMBNAIL_QUERY = 'x-oss-process=image/resize,w_750,h_600,m_fill/quality,q_70/format,webp'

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
