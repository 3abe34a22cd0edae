import type { Id } from './common'

export interface UploadedFile {
  id: Id
  url: string
}

/** Good for one upload to the object storage. */
export interface OssCredentials {
  bucket_name?: string
  region?: string
  /** An `OssSignature` as JSON text. */
  signature: string
}

export interface OssSignature {
  policy: string
  x_oss_signature_version: string
  x_oss_credential: string
  x_oss_date: string
  signature: string
  security_token: string
  /** The object key, when the server wants to choose it. */
  key?: string
}
