import { getEnvSystemId } from '@/common/environments'
import { tryRequest } from '@/common/request'
import type { ApiCallOptions } from '@/common/request/types'
import { generate } from '@/features/sharing/share/generate'
import { createSceneCode, fetchCodePicture, fetchShortLink, PERMANENT } from '@/features/sharing/share/sceneCodes'
import { copyAndSay } from '@/platform/clipboard'
import { toast, type ToastOptions } from '@/platform/feedback'
import { userHasLeft } from '@/platform/whileHere'
import { ignoreApiError } from '@/utils/failure'
import { toQueryString } from '@/utils/url'
import { headersFor, readMiniProgramIds, type MiniProgramIds } from './ids'

// The current pharmacy's order mini program. Where a function gives nothing, the user has been told why or has left.

export async function fetchOrderApp(): Promise<MiniProgramIds | void> {
  const answer = await tryRequest('getOrderApp')
  return answer ? readMiniProgramIds(answer) : toast('获取小程序信息失败')
}

/** Maps the page to a lasting scene code, and has `make` turn that into something of the order mini program. */
async function fromScene(
  page: string,
  make: (scene: string, call: ApiCallOptions) => Promise<string | void>,
  failure: string,
) {
  try {
    const scene = await generate(() => createSceneCode(page, PERMANENT))
    if (!scene) return toast('生成失败')
    const ids = await generate(fetchOrderApp)
    if (!ids) return
    if (!ids.appId) return toast('缺少小程序 AppID')
    return await generate(() => make(scene, headersFor(ids.appId)))
  } catch (error) {
    if (!userHasLeft(error)) toast(failure)
    return ignoreApiError(error)
  }
}

async function linkOf(scene: string, call: ApiCallOptions) {
  const query = toQueryString({ scene, env_systeam: getEnvSystemId() })
  return (await fetchShortLink(scene, { query, expire_type: 0, expire_time: 0, ...call })) || toast('短链缺失')
}

async function codeOf(scene: string, call: ApiCallOptions) {
  return (await fetchCodePicture(`${scene}&env_systeam=${getEnvSystemId()}`, call)) || toast('二维码生成失败')
}

export async function copyOrderAppLink(page: string, doneText: string, icon?: ToastOptions['icon']) {
  const link = await fromScene(page, linkOf, '生成失败')
  if (link) await copyAndSay(link, doneText, icon)
}

/** The address of the mini-program code that opens the page. */
export const createOrderAppCode = (page: string) => fromScene(page, codeOf, '生成海报失败')
