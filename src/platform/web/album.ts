import type { AlbumService } from '../device/album'

/** The nearest that a browser has to an album is a download. */
export const album: AlbumService = {
  async save(filePath) {
    Object.assign(document.createElement('a'), { href: filePath, download: `${Date.now()}.png` }).click()
  },
}
