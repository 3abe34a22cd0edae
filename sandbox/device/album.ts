/*
 * Saves a picture to the sandbox's album by asking for permission, then handing the path and a
 * preview to the sheet.
 */
import type { AlbumService } from '@/platform/device/album'
import { DeviceError } from '@/platform/device/DeviceError'
import { permissions } from './permissions'
import { handOver } from './sheet'

export const album: AlbumService = {
  async save(filePath) {
    // A denied permission throws before anything is handed over.
    if (!(await permissions.request('album'))) throw new DeviceError('album.save:fail auth deny', 'denied')
    await handOver(
      'album.save',
      { filePath },
      { title: '保存到相册', says: '把这张图片存入手机相册。', picture: filePath },
    )
  },
}
