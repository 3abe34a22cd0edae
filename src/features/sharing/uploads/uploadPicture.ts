import type { UploadedFile } from '@/api/types/upload'
import { apiRequest } from '@/common/request'
import { ApiError } from '@/utils/failure'

/** Stores a picture in a folder of the app's own server. Shows nothing; an answer without an id is a failure. */
export async function uploadPicture(filePath: string, folder: string): Promise<UploadedFile> {
  const { data, msg } = await apiRequest('upLoadFile', { filePath, folder })
  if (!data?.id) throw new ApiError('', { msg, technical: 'The upload was answered without an id' })
  return data
}
