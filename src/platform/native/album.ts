import { callUni } from '../callUni'
import type { AlbumService } from '../device/album'
import { DeviceError } from '../device/DeviceError'

/** Only iOS reports the album's permission; the other systems say it in the failure's text. */
const isDenied = ({ message }: DeviceError) =>
  /auth|permission|权限/i.test(message) || uni.getAppAuthorizeSetting().albumAuthorized === 'denied'

export const album: AlbumService = {
  async save(filePath) {
    await callUni((callbacks) => uni.saveImageToPhotosAlbum({ filePath, ...callbacks })).catch((error: DeviceError) => {
      throw isDenied(error) ? new DeviceError(error.message, 'denied') : error
    })
  },
}
