import { copyFileSync, mkdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { basename, dirname, resolve } from 'node:path'
import { inert } from './inert'
import { onSandbox, withFullPictures } from './network'

type Callback = (result: unknown, status?: number) => void

/** The phone's files: `_www` holds the release, `_doc` what the app saves. */
export function createFiles(release: string, origin: string) {
  const pathOf = (path: string) =>
    path
      .replace(/^file:\/\//, '')
      .replace(/^_www/, resolve(release))
      .replace(/^_doc/, resolve('dist/phone'))

  function write(path: string, save: (target: string) => void) {
    mkdirSync(dirname(pathOf(path)), { recursive: true })
    save(pathOf(path))
  }

  const io = inert({
    convertLocalFileSystemURL: pathOf,
    resolveLocalFileSystemURL: (path: string, done: Callback) =>
      done(inert({ getMetadata: (found: Callback) => found({ size: statSync(pathOf(path)).size }) })),
    getFileInfo: ({ filePath, success }: { filePath: string; success: Callback }) =>
      success({ size: statSync(pathOf(filePath)).size }),
    getImageInfo: ({ src, success }: { src: string; success: Callback }) =>
      success({ path: src, width: 300, height: 300, type: 'png', orientation: 'up' }),
  })

  const zip = inert({
    compressImage({ src, dst }: { src: string; dst: string }, done: Callback) {
      write(dst, (target) => copyFileSync(pathOf(src), target))
      done({ target: dst })
    },
  })

  const uploader = inert({
    createUpload(url: string, _options: object, done: Callback) {
      const headers: Record<string, string> = {}
      const body = new FormData()
      const send = async () => {
        const response = await fetch(onSandbox(url, origin), { method: 'POST', headers, body })
        done({ responseText: withFullPictures(await response.text()) }, response.status)
      }
      return inert({
        setRequestHeader: (name: string, value: string) => void (headers[name] = value),
        addData: (name: string, value: string) => body.append(name, value),
        addFile: (path: string, { key }: { key: string }) =>
          body.append(key, new Blob([readFileSync(pathOf(path))], { type: 'image/png' }), basename(path)),
        start: () => void send(),
      })
    },
  })

  const downloader = inert({
    createDownload(url: string, { filename }: { filename: string }, done: Callback) {
      const headers: Record<string, string> = {}
      const load = async () => {
        const response = await fetch(onSandbox(url, origin), { headers })
        const path = filename.endsWith('/') ? filename + basename(url.replace(/\?.*/, '')) : filename
        const bytes = Buffer.from(await response.arrayBuffer())
        write(path, (target) => writeFileSync(target, bytes))
        done({ filename: path }, response.status)
      }
      return inert({
        setRequestHeader: (name: string, value: string) => void (headers[name] = value),
        start: () => void load(),
      })
    },
  })

  return { io, zip, uploader, downloader }
}
