import type { DocumentService } from '../device/documents'
import { asTextHeaders } from '../http'
import { unavailable } from './unavailable'

/** The downloads of this visit: the address of each name's content. */
const addresses = new Map<string, string>()

/** In a browser a file's path is its name, and opening it saves it to the user's downloads. */
export const documents: DocumentService = {
  download({ url, header, fileName }) {
    const controller = new AbortController()

    async function run() {
      const response = await fetch(url, { headers: asTextHeaders(header), signal: controller.signal })
      const content = await response.blob()
      URL.revokeObjectURL(addresses.get(fileName) ?? '')
      addresses.set(fileName, URL.createObjectURL(content))
      return { status: response.status, filePath: fileName }
    }

    return { finished: run().catch(() => ({ status: 0 })), abort: () => controller.abort() }
  },

  offer: unavailable('选择应用'),

  async open(filePath) {
    Object.assign(document.createElement('a'), { href: addresses.get(filePath), download: filePath }).click()
  },

  canShare: () => false,
  share: unavailable('分享文件'),
}
