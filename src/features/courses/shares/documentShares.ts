/*
 * Builds the links that lead through a registration page to a lesson's document, and delivers them
 * for sharing. The steps depend on each other: the document link goes into the value from which a
 * scene is requested, the scene goes into the registration link, and that link is wrapped last.
 * The lesson's share needs the wrapped link, while the enrolment's share can go out with the bare
 * registration link.
 */
import type { Id } from '@/api/types/common'
import { getEnvHeaderTag } from '@/common/environments'
import { apiRequest } from '@/common/request'
import { fetchDomain } from '@/features/sharing/share/appLinks'
import { generate } from '@/features/sharing/share/generate'
import { PERMANENT } from '@/features/sharing/share/sceneCodes'
import { sleep } from '@/utils/async'
import { ApiError, failureText } from '@/utils/failure'
import { asRecord, firstText } from '@/utils/loose'
import { toQueryString, withQuery } from '@/utils/url'
import { deliverLink, fail, failWith, log, type Share } from './share'
import { requestScene } from './shareScenes'

// A "full chain" leads through the server's registration page to the lesson's page in an outside document service.

const NO_LESSON = '00000000-0000-0000-0000-000000000000'

async function fetchDocumentLink(live_id: Id, { sharerId, period, window }: Share) {
  const value = toQueryString({ sharer_id: sharerId, id: live_id, period_id: period.id, env: getEnvHeaderTag() })
  // A share without a class window adds no window fields here, as spreading undefined gives
  // nothing.
  const { data } = await generate(() => apiRequest('getFeishuLink', { live_id, ...PERMANENT, value, ...window }))
  return firstText(asRecord(data).link, asRecord(data).url, data) || fail('飞书链接生成失败')
}

const requirePage = (address: string) => address || fail('缺少飞书注册页domain', { asModal: true })

const registrationLink = (page: string, scene: string) => withQuery(page, { scene, env: getEnvHeaderTag() })

/** The server expects a pause of two to three seconds before it is asked to wrap a new link. */
async function wrapLink(url: string) {
  // The factor 1001 makes both ends reachable: a random 0 waits 2000 ms, 0.5 waits 2500 ms and
  // 0.9999 waits 3000 ms.
  await sleep(2000 + Math.floor(Math.random() * 1001))
  const { data } = await apiRequest('liveDocumentUrlLink', { url })
  return firstText(data, asRecord(data).url, asRecord(data).link)
}

export async function shareLessonFullChain(share: Share) {
  const live_id = share.lesson?.id ?? ''
  // Only an ApiError is reworded from the server's answer, with the given text as its fallback.
  // Any other error goes on unchanged.
  const feishulink = await fetchDocumentLink(live_id, share).catch((error: unknown) => {
    if (error instanceof ApiError) return failWith(failureText(error, '生成飞书链接失败'))(error)
    throw error
  })
  const page = requirePage(await generate(() => fetchDomain('feishu_domain')).catch(failWith('获取域名配置失败')))

  const { pharmacyId: pharmacy_id, sharerId: sharer_id, period } = share
  const value = toQueryString({ pharmacy_id, sharer_id, period_id: period.id, feishulink, live_id })
  const scene = (await requestScene(value, share).catch(failWith('短链生成失败'))) || fail('短链生成失败')

  const wrapping = generate(() => wrapLink(registrationLink(page, scene)), '生成分享链接中...')
  deliverLink(share, (await wrapping.catch(failWith('飞书壳链接获取失败'))) || fail('分享链接获取失败'))
}

export async function shareEnrolmentFullChain(share: Share) {
  const { pharmacyId: pharmacy_id, sharerId: sharer_id, period } = share
  const live_id = period.enroll_live_id
  // Without an enrolment lesson no document link is requested, and the value below carries neither
  // live_id nor feishulink.
  const lesson = live_id && live_id !== NO_LESSON && { live_id, feishulink: await fetchDocumentLink(live_id, share) }
  const value = toQueryString({ pharmacy_id, pid: period.id, sharer_id, env: getEnvHeaderTag(), ...(lesson || {}) })

  const WAITING = '生成分享链接...'
  const page = requirePage(await generate(() => fetchDomain('feishu_domain'), WAITING))
  const link = registrationLink(page, (await requestScene(value, share)) || fail('生成 scene 失败'))
  // A failed wrap is logged instead of ending the share, so that the registration link can still
  // be delivered.
  const wrap = () => wrapLink(link).catch((error: unknown) => log.warn('liveDocumentUrlLink:', error))
  const wrapped = await generate(wrap, WAITING)
  deliverLink(share, wrapped || link)
}
