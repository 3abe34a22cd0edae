/*
 * Maps the phone's paths to folders on disk and moves files between them and the server with real
 * requests, whose addresses go through `onSandbox` first. The `plus` objects wrap this in the
 * callback style the app expects. An upload or download is first set up by calls on the returned
 * task and goes out only when `start` is called.
 */
import { mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { basename, dirname, resolve } from 'node:path'
import { inert } from './inert'
import { onSandbox, withFullPictures } from './network'

type Callback = (result: unknown, status?: number) => void

/** The size of a PNG or an SVG. */
function sizeOf(picture: Buffer) {
  // A PNG has its name in bytes 1 to 3, and its width and height as big-endian numbers at bytes 16
  // and 20.
  if (picture.toString('latin1', 1, 4) === 'PNG') {
    return { width: picture.readUInt32BE(16), height: picture.readUInt32BE(20) }
  }
  // Anything else is read as SVG text. The first two numbers found count as width and height in
  // that order, so `width="24" height="12"` gives 24 by 12; a missing number becomes 300.
  const [width = 300, height = 300] = (picture.toString().match(/(?<=(width|height)=")\d+/g) ?? []).map(Number)
  return { width, height }
}

/** The phone's files: `_www` holds the release, `_doc` what the app saves. */
export function createFiles(release: string, origin: string) {
  const pathOf = (path: string) =>
    path
      .replace(/^file:\/\//, '')
      .replace(/^_www/, resolve(release))
      .replace(/^_doc/, resolve('dist/phone'))

  function write(path: string, content: Buffer) {
    mkdirSync(dirname(pathOf(path)), { recursive: true })
    writeFileSync(pathOf(path), content)
  }

  const io = inert({
    convertLocalFileSystemURL: pathOf,
    resolveLocalFileSystemURL: (path: string, done: Callback) =>
      done(
        inert({
          getMetadata: (found: Callback) => found({ size: statSync(pathOf(path)).size }),
          remove(removed: Callback) {
            // With `force`, removing a file that does not exist is no error.
            rmSync(pathOf(path), { force: true })
            removed(undefined)
          },
        }),
      ),
    getFileInfo: ({ filePath, success }: { filePath: string; success: Callback }) =>
      success({ size: statSync(pathOf(filePath)).size }),
    async getImageInfo({ src, success }: { src: string; success: Callback }) {
      // A remote picture is saved first, because its size is read from the disk; the caller then
      // gets the saved path instead of the address.
      const { path } = /^https?:/.test(src) ? await download(src, '_doc/download/') : { path: src }
      success({ path, ...sizeOf(readFileSync(pathOf(path))), type: 'png', orientation: 'up' })
    },
  })

  const zip = inert({
    compressImage({ src, dst }: { src: string; dst: string }, done: Callback) {
      // The bytes are copied unchanged, so the result has the size of the source.
      write(dst, readFileSync(pathOf(src)))
      done({ target: dst })
    },
  })

  const uploader = inert({
    createUpload(url: string, _options: object, done: Callback) {
      const headers: Record<string, string> = {}
      const body = new FormData()
      // Headers and body are read when this runs, so they must be set before `start`.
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

  async function download(url: string, target: string, headers?: Record<string, string>) {
    const response = await fetch(onSandbox(url, origin), { headers })
    // A target ending in a slash is a folder, and the file takes its name from the address without
    // the query: `b%20c.png?x=1` into `_doc/download/` becomes `_doc/download/b c.png`.
    const path = target.endsWith('/') ? target + decodeURI(basename(url.replace(/\?.*/, ''))) : target
    // The body is written whatever the status was, so only the returned status tells a caller
    // whether the file holds what it asked for.
    write(path, Buffer.from(await response.arrayBuffer()))
    return { path, status: response.status }
  }

  const downloader = inert({
    createDownload(url: string, { filename }: { filename: string }, done: Callback) {
      const headers: Record<string, string> = {}
      return inert({
        setRequestHeader: (name: string, value: string) => void (headers[name] = value),
        start: () => void download(url, filename, headers).then(({ path, status }) => done({ filename: path }, status)),
      })
    },
  })

  return { write, download, plus: { io, zip, uploader, downloader } }
}
