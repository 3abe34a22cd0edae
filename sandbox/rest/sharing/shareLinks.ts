/*
 * Answers requests for share codes, code pictures and the addresses of outside pages. QrCodeMap
 * files a page path under an id, and QrCodeGet gives the path back for as long as the code is
 * valid. The other codes carry the full page address in the picture and need no stored row.
 * Domains set through the control are kept in state and laid over the defaults of getLiveDomain.
 */
import type { LiveDomains } from '@/api/types/links'
import { asNumber, isTrue } from '@/utils/loose'
import { notFound, refuse } from '../../core/answers'
import { ask, control } from '../../core/controls'
import { on } from '../../core/rest'
import { defineState } from '../../core/state'
import { codePicture, POSTER_BACKGROUND } from '../../media/posters'
import { mapScene, sceneCodes, type SceneCode } from '../../seed/sharing/sceneCodes'

const isValid = (code: SceneCode) => code.expiresAt > Date.now()

on('QrCodeMap', ({ params: { value, is_new, expire } }) => {
  if (!value) refuse('缺少页面路径')
  // Expired rows are passed over, so a path whose code has run out gets a new one. A true is_new
  // asks for a new code even while a valid one exists.
  const known = sceneCodes().rows.find((code) => code.value === value && isValid(code))
  return { id: known && !isTrue(is_new) ? known.id : mapScene({ value, expire: asNumber(expire) }) }
})

on('QrCodeGet', ({ params }) => {
  const code = sceneCodes().find(params.id) ?? notFound('分享码不存在')
  return isValid(code) ? code.value : refuse('分享码已过期')
})

// There is no mini program here, so codes and links open the same page of the sandbox's app.
on('getQrCode', ({ params, origin }) => ({
  image: origin + codePicture(`${origin}/#/${params.page}?scene=${params.scene}`),
}))

// No slash is added after the '#', so the path has to bring its own: '/pages/a' with the query
// 'id=1' ends in '#/pages/a?id=1'.
on('getClassSortLink', ({ params, origin }) => `${origin}/#${params.path}?${params.query}`)

on('getWechatOaQrcode', ({ params, origin }) => ({
  url: origin + codePicture(`${origin}/#/pages/index/jumper?scene=${params.scene}`),
}))

/**
 * Holds only what the control has set. getLiveDomain spreads it last, so its values win over the
 * defaults.
 */
const domainChanges = defineState((): LiveDomains => ({}))

export const setDomains = control(
  'sharing/set-domains',
  'Change the addresses of outside pages; an empty one is missing',
  {
    app_domain: ask('Landing page', ''),
    feishu_domain: ask('Document page', ''),
    auth_domain: ask('Authorization page', ''),
  },
  (domains: LiveDomains) => void Object.assign(domainChanges(), domains),
)

on('getLiveDomain', ({ origin }) => ({
  app_domain: 'https://app.qihe.invalid/open',
  feishu_domain: 'https://member.qihe.invalid/',
  auth_domain: origin,
  ...domainChanges(),
}))

on('getLiveApp', () => ({ org_id: 'gh_5a4d00000005', app_id: 'wx5a4d0000000000e5' }))

on('getSharePoster', () => [{ image: POSTER_BACKGROUND }])

on('getLiveStreamingApp', () => ({ org_id: 'gh_5a4d00000002', app_id: 'wx5a4d0000000000b2' }))

on('getPharmacyWithdrawOrgId', () => ({ org_id: 'gh_5a4d00000003', app_id: 'wx5a4d0000000000c3' }))
