import { ApiError, ignoreApiError } from '@/utils/failure'
import { asRecord, firstText, parseJson } from '@/utils/loose'

export type Headers = Record<string, string | number>

export interface HttpRequest {
  url: string
  method: string
  header: Headers
  /** Sent as the query of a GET and as the JSON body of any other method. */
  data: object
  timeout: number
}

export interface HttpUpload {
  url: string
  filePath: string
  header?: Headers
  formData?: Record<string, string | number>
}

export interface HttpAnswer {
  status: number
  /** Parsed when it is JSON, else the text. */
  body: unknown
}

export interface UploadAnswer extends HttpAnswer {
  text: string
  /** The "Location" header, where the system hands headers over; otherwise "". */
  location: string
}

const noAnswer = (technical: string) => new ApiError('', { technical, unanswered: true })

/** On a phone they reach the native client as they are, and a header's value is text there. */
export const asTextHeaders = (header: Headers) =>
  Object.fromEntries(Object.entries(header).map(([name, value]) => [name, String(value)]))

/** Resolves with any answer, whatever its status; rejects only when none came. */
export function sendHttp({ method, header, ...request }: HttpRequest) {
  return new Promise<HttpAnswer>((resolve, reject) => {
    uni.request({
      ...request,
      header: asTextHeaders(header),
      // PATCH is sent like any other method, but the framework's types do not list it.
      method: method.toUpperCase() as UniApp.RequestOptions['method'],
      success: ({ statusCode, data }) => resolve({ status: statusCode, body: data }),
      fail: ({ errMsg }) => reject(noAnswer(errMsg)),
    })
  })
}

/** Posts a multipart form with the file in its part "file". */
export function uploadFile(upload: HttpUpload) {
  return new Promise<UploadAnswer>((resolve, reject) => {
    uni.uploadFile({
      ...upload,
      name: 'file',
      success(answer) {
        const { Location, location } = asRecord(asRecord(answer).header)
        const { statusCode: status, data: text } = answer
        resolve({ status, text, body: parseJson(text) ?? text, location: firstText(Location, location) })
      },
      fail: ({ errMsg }) => reject(noAnswer(errMsg)),
    })
  })
}

/** Fetches a file into temporary storage. Like `sendHttp`, it resolves with any status. */
export function downloadFile(url: string, onProgress?: (percent: number) => void) {
  return new Promise<{ status: number; filePath: string }>((resolve, reject) => {
    const task = uni.downloadFile({
      url,
      success: ({ statusCode, tempFilePath }) => resolve({ status: statusCode, filePath: tempFilePath }),
      fail: ({ errMsg }) => reject(noAnswer(errMsg)),
    })
    task.onProgressUpdate(({ progress }) => onProgress?.(progress))
  })
}

/** The downloaded file, or nothing after any failure. */
export const tryDownload = (url: string) =>
  downloadFile(url).then(({ status, filePath }) => (status === 200 ? filePath : undefined), ignoreApiError)

export const isOk = (status: number) => status >= 200 && status < 300

/** Phones add their own words after the framework's "request:fail timeout". */
export const isTimeout = (error: ApiError) => /time\s?out|timed out/i.test(error.technical)
