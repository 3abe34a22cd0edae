/*
 * Shares or opens the mini program in which red packets are withdrawn. The path, with its
 * environment, is built first; then the flow splits by what it needs. A short link requires the
 * app id and goes through a scene code, while a card or a launch requires the account id and goes
 * straight to WeChat. The helpers that fetch an id or make a link do the telling themselves, so
 * their callers simply stop on an empty result.
 */
import { getEnvSystemId, parseEnvId } from '@/common/environments'
import { defaultWithdrawPicture } from '@/features/sharing/share/defaultPictures'
import { generate } from '@/features/sharing/share/generate'
import { createSceneCode, fetchShortLink, PERMANENT } from '@/features/sharing/share/sceneCodes'
import { SHARE_INVITATION, shareLinkOrCopy } from '@/features/sharing/share/systemShare'
import { toCardCover } from '@/features/sharing/uploads/thumbnail'
import { device } from '@/platform/device'
import type { DeviceError } from '@/platform/device/DeviceError'
import { confirm, toast } from '@/platform/feedback'
import { userHasLeft } from '@/platform/whileHere'
import { ignoreApiError } from '@/utils/failure'
import { createLogger } from '@/utils/logger'
import { isPresent } from '@/utils/loose'
import { getWithdrawOrgInfo, headersFor } from './ids'
import { fallbackWebUrl } from './paths'

interface WithdrawShare {
  path?: string
  env_systeam?: number | string
  title?: string
  imageUrl?: string
}

const WITHDRAW_PAGE = 'pages/live/files/qhLiveRoom/redPacket'
const log = createLogger('toWxMiniProgram')

/**
 * Without an environment the app's own is used; one that is given but not recognised becomes 1, so
 * 5 yields `env_systeam=1`. The path must come without a query, because one is appended here.
 */
export function buildWithdrawPath({ path, env_systeam }: WithdrawShare = {}) {
  const environment = isPresent(env_systeam) ? (parseEnvId(env_systeam) ?? 1) : getEnvSystemId()
  return `${(path || WITHDRAW_PAGE).replace(/^\//, '')}?env_systeam=${environment}`
}

/** The mini program's account id; without one, the user has been told. */
async function fetchAccountId() {
  // A failed request is logged and yields no ids, so the single toast below serves both a failure
  // and an answer without an account id.
  const fetchIds = () => getWithdrawOrgInfo().catch((error: unknown) => log.error('getPharmacyWithdrawOrgId', error))
  const ids = await generate(fetchIds, '加载中')
  if (!ids?.orgId) toast('获取提现小程序信息失败')
  return ids?.orgId
}

/** The short link; without one, the user has been told or has left. */
async function createLink(path: string) {
  try {
    const { appId } = await generate(getWithdrawOrgInfo)
    if (!appId) return toast('缺少小程序 AppID，无法生成短链')

    // The scene and the link are both requested with the same app id, so they belong to the same
    // mini program.
    const scene = await generate(() => createSceneCode(path, { ...PERMANENT, ...headersFor(appId) }))
    const options = { expire_type: 0, expire_time: 0, ...headersFor(appId) }
    // An empty scene skips the link request and ends in the same toast as a missing link.
    const link = scene && (await generate(() => fetchShortLink(scene, options)))
    return link || toast('短链生成失败')
  } catch (error) {
    log.error('生成短链失败', error)
    // The failure is logged in either case, but a user who has left the page gets no toast.
    return userHasLeft(error) ? undefined : toast('生成短链失败')
  }
}

async function shareLink(path: string, title: string) {
  const link = await createLink(path)
  if (link) await shareLinkOrCopy({ text: `${title}\n${SHARE_INVITATION}`, link })
}

/** Shares the withdrawal mini program: as a short link for the channel "other", else as a WeChat card. */
export async function shareWithdrawMiniProgram(channel: string, options: WithdrawShare = {}) {
  const path = buildWithdrawPath(options)
  const title = options.title || '红包提现小程序'
  // The link branches off before the account id is fetched, since it does not need one.
  if (channel === 'other') return shareLink(path, title)

  const id = await fetchAccountId().catch(ignoreApiError)
  if (!id) return
  const imageUrl = toCardCover(options.imageUrl, defaultWithdrawPicture)
  // A cancel passes quietly; another failure shows its own message, or a general one if it has
  // none.
  await device.wechat
    .shareMiniProgram({ id, path, webUrl: fallbackWebUrl(), title, imageUrl })
    .catch((error: DeviceError) => error.cancelled || toast(error.message || '分享失败'))
}

/** Offers the withdrawal mini program where the app cannot confirm a transfer itself. */
export async function openWithdrawMiniProgram() {
  if (!(await confirm({ title: '提示', content: '红包提现需要微信小程序提现', confirmText: '去提现' }))) return
  const id = await fetchAccountId().catch(ignoreApiError)
  if (!id) return
  await device.wechat
    .launchMiniProgram({ id, path: buildWithdrawPath(), webUrl: fallbackWebUrl() })
    .catch((error: DeviceError) => {
      log.warn('打开提现小程序失败', error)
      // Only an unavailable WeChat function is explained to the user; other failures, a cancel
      // included, are just logged.
      if (error.code === 'unavailable') toast(error.message)
    })
}
