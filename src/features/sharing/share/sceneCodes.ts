import type { Id } from '@/api/types/common'
import type { CodePicture, SceneMapping, ShortLinkParams } from '@/api/types/links'
import { apiRequest, type ApiCallOptions } from '@/common/request'
import { asRecord, firstText } from '@/utils/loose'

/** The page that resolves a scene code and opens what it stands for. */
export const JUMPER_PAGE = 'pages/index/jumper'

/** Asks for a new code that never expires. */
export const PERMANENT = { is_new: true, expire: 0 } as const

/** Maps a page path with its query to a scene code; "" when the answer holds none. */
export async function createSceneCode(value: string, options: Omit<SceneMapping, 'value'> & ApiCallOptions = {}) {
  const answer = await apiRequest('QrCodeMap', { value, ...options })
  return firstText(asRecord(answer.data ?? answer).id)
}

export function pictureOf(code: CodePicture | null | undefined): string {
  if (!code || typeof code === 'string') return firstText(code)
  return firstText(code.image, code.url, code.qrcode) || pictureOf(code.data)
}

/** The address of the mini-program code that opens `page` with this scene code; "" when the answer holds none. */
export async function fetchCodePicture(scene: Id, options: { page?: string } & ApiCallOptions = {}) {
  const { data } = await apiRequest('getQrCode', { scene, page: JUMPER_PAGE, ...options })
  return pictureOf(data)
}

/** The short link that opens the jumper with this scene code; "" when the answer holds none. */
export async function fetchShortLink(scene: Id, options: Partial<ShortLinkParams> & ApiCallOptions = {}) {
  const answer = await apiRequest('getClassSortLink', { path: `/${JUMPER_PAGE}`, query: `scene=${scene}`, ...options })
  const link = answer.data ?? answer
  return firstText(link, asRecord(link).url)
}
