/*
 * Drives `documents` with fakes of `plus` and `uni` that keep just enough state to show the order
 * of steps. The tests cover the download under a fixed name, the download that HarmonyOS renames
 * afterwards, and the offer to other Android apps, which goes through a file provider.
 */
import { expect, test, vi } from 'vitest'
import { documents } from './documents'

/**
 * Vitest moves `vi.mock` above the imports, so the function its factory uses has to be hoisted as
 * well.
 */
const os = vi.hoisted(() => vi.fn(() => 'android'))
vi.mock('./system', () => ({ system: { os } }))

test('a download first removes the file of its name, and sends its headers as texts', async () => {
  // Removal and headers write to one list, so that it also proves their order.
  const steps: string[] = []
  vi.stubGlobal('plus', {
    io: {
      resolveLocalFileSystemURL: (path: string, found: (entry: object) => void) =>
        found({ remove: (done: () => void) => (steps.push(`remove ${path}`), done()) }),
    },
    downloader: {
      createDownload: (
        _: string,
        { filename }: { filename: string },
        done: (file: object, status: number) => void,
      ) => ({
        // `JSON.stringify` keeps the quotes, which tells the text "4" from the number 4.
        setRequestHeader: (name: string, value: unknown) => steps.push(`${name} ${JSON.stringify(value)}`),
        // The path comes back percent-encoded, so the plain name expected below proves that
        // `download` decodes it.
        start: () => done({ filename: encodeURI(filename) }, 200),
      }),
    },
  })
  const { finished } = documents.download({ url: '', header: { platform: 4 }, fileName: '统计.xlsx', timeoutMs: 1000 })
  expect(await finished).toEqual({ status: 200, filePath: '_doc/统计.xlsx' })
  expect(steps).toEqual(['remove _doc/统计.xlsx', 'platform "4"'])
})

test('on HarmonyOS a file gets its name after the download, also when an older one has it', async () => {
  os.mockReturnValue('harmony')
  // The name is taken from the start. The fake `rename` fails while it is, so the new path can
  // only come back if `unlink` ran first.
  const stored = new Set(['/cache/统计.xlsx'])
  const unlink = vi.fn(({ filePath, success, fail }) => (stored.delete(filePath) ? success() : fail({})))
  const rename = vi.fn(({ newPath, success, fail }) => (stored.has(newPath) ? fail({}) : success()))
  Object.assign(uni, {
    downloadFile: vi.fn(({ success }) => success({ statusCode: 200, tempFilePath: '/cache/export' })),
    getFileSystemManager: () => ({ unlink, rename }),
  })
  const request = { url: '', header: {}, fileName: '统计.xlsx', timeoutMs: 1000 }
  expect(await documents.download(request).finished).toEqual({ status: 200, filePath: '/cache/统计.xlsx' })
  expect(rename.mock.calls[0]?.[0]).toMatchObject({ oldPath: '/cache/export', newPath: '/cache/统计.xlsx' })
})

test("Android's chooser takes the first provider that accepts the file, and fails without one", async () => {
  // Only the second suffix, `.fileprovider`, is accepted for the package `app`; the first,
  // `.dc.fileprovider`, gets null, as the bridge gives for a Java exception.
  const accepted = new Set(['app.fileprovider'])
  const invoke = vi.fn((_: unknown, method: string, ...args: string[]) => {
    if (method === 'getUriForFile') return accepted.has(args[1] ?? '') ? `content://${args[1]}` : null
    return method === 'getPackageName' ? 'app' : {}
  })
  Object.assign(uni, { getSystemInfoSync: () => ({ osAndroidAPILevel: 34 }) })
  vi.stubGlobal('plus', {
    io: { convertLocalFileSystemURL: String },
    android: { invoke, newObject: String, runtimeMainActivity: String },
  })
  const offer = { action: 'view', filePath: 'a.xlsx', mimeType: 'sheet', title: '' } as const

  await documents.offer(offer)
  expect(invoke).toHaveBeenCalledWith('android.content.Intent', 'setDataAndType', 'content://app.fileprovider', 'sheet')
  // With no authority left, both suffixes yield null and the offer rejects before any intent is
  // built.
  accepted.clear()
  await expect(documents.offer(offer)).rejects.toThrow('no file provider')
})
