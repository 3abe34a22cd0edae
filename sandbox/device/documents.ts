import { DeviceError } from '@/platform/device/DeviceError'
import type { DocumentService } from '@/platform/device/documents'
import { documents as browser } from '@/platform/web/documents'
import { handOver } from './sheet'
import { system } from './system'

/** The other app is played by the browser's downloads. Backing out of a chooser is no failure on a phone either. */
async function handFileOver(name: string, title: string, payload: { filePath: string }) {
  try {
    await handOver(name, payload, { title, says: '把下载好的文件交给另一个应用。选“成功”，浏览器会下载它。' })
    await browser.open(payload.filePath)
  } catch (error) {
    if (!DeviceError.from(error).cancelled) throw error
  }
}

export const documents: DocumentService = {
  download(request) {
    // For the installation of a package, also after a restart.
    sessionStorage.setItem(request.fileName, request.url)
    return browser.download(request)
  },
  offer: (offer) =>
    system.os() === 'android' ? handFileOver('documents.offer', offer.title, offer) : browser.offer(offer),
  open: (filePath) => handFileOver('documents.open', '打开文件', { filePath }),
  canShare: () => system.os() === 'ios',
  share: (filePath) => handFileOver('documents.share', '系统分享', { filePath }),
}
