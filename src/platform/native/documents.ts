import { ignore, within } from '@/utils/async'
import { decodeValue } from '@/utils/url'
import { callUni } from '../callUni'
import { DeviceError } from '../device/DeviceError'
import type { DocumentDownload, DocumentRequest, DocumentService } from '../device/documents'
import { asTextHeaders } from '../http'
import { showAndroidChooser } from './androidChooser'
import { system } from './system'
import { unlessRefused } from './unlessRefused'

const LONGEST_RENAMING_MS = 3000

async function remove(filePath: string) {
  const entry = await callUni<PlusIoDirectoryEntry>(({ success, fail }) =>
    plus.io.resolveLocalFileSystemURL(filePath, success, fail),
  )
  await callUni(({ success, fail }) => entry.remove(success, fail))
}

/** `uni.downloadFile` cannot name the file. */
function downloadToDocuments({ url, header, fileName, timeoutMs }: DocumentRequest): DocumentDownload {
  const filename = `_doc/${fileName}`
  let task: PlusDownloaderDownload | undefined
  let isAborted = false

  async function run() {
    // The downloader would put "(1)" after a name that is taken.
    await remove(filename).catch(ignore)
    if (isAborted) return { status: 0 }
    return new Promise<{ status: number; filePath?: string }>((resolve) => {
      task = plus.downloader.createDownload(url, { filename, timeout: timeoutMs / 1000, retry: 0 }, (file, status) =>
        resolve({ status, filePath: file.filename && decodeValue(file.filename) }),
      )
      for (const [name, value] of Object.entries(asTextHeaders(header))) task.setRequestHeader(name, value)
      task.start()
    })
  }

  function abort() {
    isAborted = true
    task?.abort()
  }

  return { finished: run(), abort }
}

/** Other apps know the kind of a file by its name, which HarmonyOS takes from the server's answer or the address. */
async function rename(oldPath: string, fileName: string) {
  const newPath = oldPath.replace(/[^/]*$/, fileName)
  if (newPath === oldPath) return oldPath
  const files = () => uni.getFileSystemManager()
  // An earlier download of that name would be in the way.
  const removed = callUni((callbacks) => files().unlink({ filePath: newPath, ...callbacks })).catch(ignore)
  const renamed = removed.then(() => callUni((callbacks) => files().rename({ oldPath, newPath, ...callbacks })))
  return within(LONGEST_RENAMING_MS, renamed).then(
    () => newPath,
    () => oldPath,
  )
}

/** For HarmonyOS, which has no `plus`. */
function downloadToCache({ url, header, fileName, timeoutMs: timeout }: DocumentRequest): DocumentDownload {
  let task: UniApp.DownloadTask | undefined
  const finished = new Promise<{ status: number; filePath?: string }>((resolve) => {
    task = uni.downloadFile({
      url,
      timeout,
      header: asTextHeaders(header),
      success: ({ statusCode: status, tempFilePath }) =>
        void rename(tempFilePath, fileName).then((filePath) => resolve({ status, filePath })),
      fail: () => resolve({ status: 0 }),
    })
  })
  return { finished, abort: () => task?.abort() }
}

const openWithChoiceOfApp = (filePath: string) =>
  unlessRefused((fail) => plus.runtime.openFile(plus.io.convertLocalFileSystemURL(filePath), {}, fail))

export const documents: DocumentService = {
  download: (request) => (system.os() === 'harmony' ? downloadToCache(request) : downloadToDocuments(request)),

  async offer(offer) {
    if (system.os() !== 'android') throw new DeviceError('documents.offer:fail not Android', 'unavailable')
    showAndroidChooser(offer)
  },

  async open(filePath) {
    if (system.os() !== 'harmony') return openWithChoiceOfApp(filePath)
    await callUni((callbacks) => uni.openDocument({ filePath, ...callbacks }))
  },

  // `uni.shareWithSystem` takes only texts and pictures. The list of apps that iOS offers for a file has WeChat in it.
  canShare: () => system.os() === 'ios',
  share: openWithChoiceOfApp,
}
