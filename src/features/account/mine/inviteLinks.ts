import { getEnvSystemId } from '@/common/environments'
import { tryRequest } from '@/common/request'
import { headersFor } from '@/features/sharing/miniProgram/ids'
import { createSceneCode, fetchShortLink, PERMANENT } from '@/features/sharing/share/sceneCodes'
import { device } from '@/platform/device'
import { chooseAction, hideLoading, showLoading, toast } from '@/platform/feedback'
import { ignoreApiError } from '@/utils/failure'
import { asRecord, firstText } from '@/utils/loose'
import { toQueryString, withQuery } from '@/utils/url'

const APPLICATION_PAGE = 'pages/mine/subPackages/inviteOpenStore/index'

const STORE_TYPES = new Map([
  ['直营', 'directly_operated'],
  ['加盟', 'franchise'],
  ['联营', 'joint_operation'],
  ['店中店', 'store-in-store'],
])

/** A short link that opens the page in the order mini program; without one, the user has been told why. */
async function createLink(page: string) {
  const scene = await createSceneCode(page, PERMANENT)
  if (!scene) return toast('生成失败')

  const answer = await tryRequest('getOrderApp')
  if (!answer) return toast('获取小程序信息失败')
  const { app_id, appid, org_id } = asRecord(answer.data ?? answer)
  const appId = firstText(app_id, appid, org_id).replace(/\s/g, '')
  if (!appId) return toast('缺少小程序 AppID')

  const query = toQueryString({ scene, env_systeam: getEnvSystemId() })
  const link = await fetchShortLink(scene, { query, expire_type: 0, expire_time: 0, ...headersFor(appId) })
  return link || toast('短链缺失')
}

async function copyInviteLink(page: string, label: string) {
  showLoading('生成中...')
  const link = await createLink(page).catch((error: unknown) => {
    toast('生成失败')
    return ignoreApiError(error)
  })
  hideLoading()
  if (!link) return
  await device.clipboard.write(link).then(
    () => toast(`${label}已复制`),
    () => toast('复制失败'),
  )
}

export const inviteInstitution = () => copyInviteLink(withQuery(APPLICATION_PAGE, { type: 'institution' }), '机构入驻')

export async function inviteStore() {
  const choice = await chooseAction([...STORE_TYPES.keys()], { title: '请选择门店类型' })
  if (!choice) return
  await copyInviteLink(withQuery(APPLICATION_PAGE, { type: 'store', mallType: STORE_TYPES.get(choice) }), '门店入驻')
}
