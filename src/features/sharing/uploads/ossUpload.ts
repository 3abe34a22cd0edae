/*
 * Uploads a local file to object storage with a form signed by the server. The credentials are
 * fetched anew for each upload, then the endpoint is built from their bucket and region, and the
 * file is posted along with the signed fields. The session is watched from the start, so an upload
 * that outlives its account ends in an error instead of an address.
 */
import type { OssSignature } from '@/api/types/upload'
import { apiRequest } from '@/common/request'
import { signedOutError } from '@/common/request/report'
import { watchSession } from '@/common/session'
import { settings } from '@/common/settings'
import { toast } from '@/platform/feedback'
import { uploadFile } from '@/platform/http'
import { ApiError } from '@/utils/failure'
import { createLogger } from '@/utils/logger'
import { isRecord, parseJson } from '@/utils/loose'

export type OssFolder = 'avatar' | 'private_chat' | 'broadcast' | 'afterSale' | 'complaint' | ''

const STORED = 200
const log = createLogger('ossUpload')

export function buildObjectKey(filePath: string, folder: OssFolder) {
  // The letter case is kept: "a.PNG" gives "PNG", and a path without such an ending gives "jpg".
  const extension = /\.([a-z\d]+)$/i.exec(filePath)?.[1] ?? 'jpg'
  // The random part, at most six characters, keeps apart files named within the same millisecond.
  const name = `${Date.now()}_${Math.random().toString(36).slice(2, 8)}.${extension}`
  return folder ? `${folder}/${name}` : name
}

async function fetchCredentials() {
  try {
    const { data } = await apiRequest('getOssSignature')
    // The signature arrives as JSON text. If it does not parse to an object, the error thrown next
    // passes through the catch below and gets the same toast as a failed request.
    const signature = parseJson(data?.signature)
    if (!isRecord(signature)) throw new ApiError('上传凭证无法解析')
    return { bucket: data?.bucket_name, region: data?.region, signature: signature as Partial<OssSignature> }
  } catch (error) {
    log.error('获取OSS签名失败:', error)
    toast('获取上传凭证失败')
    throw error
  }
}

/**
 * Absent fields are sent as empty strings. The last field asks the storage to answer success with
 * 200, the one status `post` accepts; by default it would answer 204.
 */
const signedForm = (key: string, signed: Partial<OssSignature>) => ({
  key,
  policy: signed.policy ?? '',
  'x-oss-signature-version': signed.x_oss_signature_version ?? '',
  'x-oss-credential': signed.x_oss_credential ?? '',
  'x-oss-date': signed.x_oss_date ?? '',
  'x-oss-signature': signed.signature ?? '',
  'x-oss-security-token': signed.security_token ?? '',
  success_action_status: String(STORED),
})

async function post(url: string, filePath: string, formData: Record<string, string>) {
  try {
    const answer = await uploadFile({ url, filePath, formData })
    // The body of a refusal repeats the credentials, so only the status is logged.
    log.info('OSS上传响应:', answer.status)
    if (answer.status === STORED) return answer
    log.error('上传失败，状态码:', answer.status)
    throw new ApiError(`上传失败，状态码: ${answer.status}`)
  } catch (error) {
    // Reached by a broken transfer and by the refusal thrown above alike, so either shows one
    // toast.
    toast('上传失败，请重试')
    throw error
  }
}

/** Sends a local file straight to the object storage. A failure is shown here and rejects with an `ApiError`. */
export async function uploadToOss(filePath: string, folder: OssFolder = '') {
  // Taken before the first wait, so that a change of account while the credentials are being
  // fetched is noticed too.
  const accountHasLeft = watchSession()
  const ownKey = buildObjectKey(filePath, folder)
  const { bucket, region, signature } = await fetchCredentials()
  if (!bucket || !region) {
    toast('OSS配置错误')
    throw new ApiError('OSS Bucket地址未配置')
  }

  // A key chosen by the server wins over our own, and the same one must go into the form, the
  // address and the result.
  const key = signature.key || ownKey
  const endpoint = settings.ossEndpoint.replace('{bucket}', bucket).replace('{region}', region)
  const { location, text } = await post(endpoint, filePath, signedForm(key, signature))
  // The caller's next request would put the picture into the next account's name.
  if (accountHasLeft()) throw signedOutError()
  // Without a location in the answer the address is put together here; a leading slash is dropped
  // from the key, so "/avatar/a.jpg" does not give a double slash.
  return { success: true, url: location || `${endpoint}/${key.replace(/^\//, '')}`, key, data: text }
}
