/**
 * Recognises a stream's format by its path's ending, ignoring case.
 */
const pathOf = (url: string) => url.replace(/[?#].*/s, '').toLowerCase()

export const isFlvUrl = (url: string) => pathOf(url).endsWith('.flv')

export const isHlsUrl = (url: string) => pathOf(url).endsWith('.m3u8')
