/*
 * Stores an uploaded file and records its address in a table, whose row is the answer.
 */
import type { UploadedFile } from '@/api/types/upload'
import { asRecord } from '@/utils/loose'
import { refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { defineTable } from '../../core/state'
import { storedFiles } from '../../media/storedFiles'

/** The pictures that forms refer to by id. */
export const uploads = defineTable<UploadedFile>()

on('upLoadFile', ({ params, origin }) => {
  const { file } = asRecord(params)
  if (!(file instanceof File) || !params.folder) return refuse('缺少文件或目录')

  // The row comes first because the path is built from its id; the url follows once the file is
  // stored.
  const upload = uploads().insert({ url: '' })
  const path = `/uploads/${upload.id}`
  storedFiles().set(path, file)
  upload.url = origin + path
  return upload
})
