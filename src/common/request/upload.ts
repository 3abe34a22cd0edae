/*
 * Sends one file together with its folder and the stored token, then turns the platform's reply
 * into a returned record or a thrown error.
 */
import type { ApiResult } from '@/api/types/common'
import { uploadFile } from '@/platform/http'
import { storage } from '@/platform/storage'
import { asText, isRecord, type LooseRecord } from '@/utils/loose'
import { isSuccess, readAnswer, toApiError } from './answer'

/** Posts the file at `filePath` into the server's `folder`. Shows nothing, whatever happens. */
export async function upload({ url, data }: { url: string; data: LooseRecord }): Promise<ApiResult> {
  const bearer = storage.get('Authorization') ?? ''
  const answer = readAnswer(
    await uploadFile({
      url,
      filePath: asText(data.filePath),
      header: { Auth: bearer, Authorization: `Bearer ${bearer}` },
      formData: { folder: asText(data.folder), Auth: bearer },
    }),
  )
  // A successful status is not enough: a body that is no record, such as plain text, is thrown as
  // well.
  if (isRecord(answer.body) && isSuccess(answer)) return answer.body
  throw toApiError(answer)
}
