import { callUni } from '../callUni'
import type { AlbumService } from '../device/album'
import { DeviceError } from '../device/DeviceError'
import { system } from './system'

/** iOS reports the album's permission, and Android says it in the failure's text. HarmonyOS has none: it asks each time. */
const isDenied = ({ message }: DeviceError) =>
  system.os() !== 'harmony' &&
  (/auth|permission|权限/i.test(message) || uni.getAppAuthorizeSetting().albumAuthorized === 'denied')

export const album: AlbumService = {
  async save(filePath) {
    await callUni((callbacks) => uni.saveImageToPhotosAlbum({ filePath, ...callbacks })).catch((error: DeviceError) => {
      throw isDenied(error) ? new DeviceError(error.message, 'denied') : error
    })
  },
}
