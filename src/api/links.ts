import { entry } from './entry'
import type { Id, NoParams } from './types/common'
import type { CodePicture, LiveDomains, MiniProgramRecord, SceneMapping, ShortLinkParams } from './types/links'

/** QR codes, scene codes, posters and the links into a pharmacy's mini programs. */
export const linksApi = {
  getQrCode: entry<{ scene: Id; page: string }, CodePicture>({
    method: 'get',
    url: '/api/v1/mp/manager/qrcode/wxa',
    requireAuth: true,
  }),

  getWechatOaQrcode: entry<{ scene: string; expire: number }, CodePicture>({
    method: 'get',
    url: '/api/v1/mp/manager/wechat/oa/qrcode',
    requireAuth: true,
  }),

  QrCodeMap: entry<SceneMapping, { id: Id }>({
    method: 'post',
    url: '/api/v1/mp/manager/qrcode/wxa/mapping',
    requireAuth: true,
  }),

  QrCodeGet: entry<{ id: Id }, string>({
    method: 'get',
    url: '/api/v1/mp/manager/qrcode/wxa/mapping/:id',
    reload: true,
  }),

  getSharePoster: entry<NoParams, { image: string }[]>({ method: 'get', url: '/items/share_poster', cms: true }),

  getClassSortLink: entry<ShortLinkParams, string | { url: string }>({
    method: 'get',
    url: '/api/v1/mp/manager/wechat/urllink',
    requireAuth: true,
  }),

  getshortlink: entry({ method: 'get', url: '/api/v1/mp/manager/wechat/shortlink', isAuth: true }),

  getLiveDomain: entry<NoParams, LiveDomains>({ method: 'get', url: '/api/v1/mp/manager/live/domain', isAuth: true }),

  getLiveApp: entry<NoParams, MiniProgramRecord>({
    method: 'get',
    url: '/api/v1/mp/manager/pharmacy/live_app',
    requireAuth: true,
  }),

  getLiveStreamingApp: entry<NoParams, MiniProgramRecord>({
    method: 'get',
    url: '/api/v1/mp/manager/pharmacy/live_streaming_app',
    requireAuth: true,
  }),

  getOrderApp: entry<NoParams, MiniProgramRecord>({
    method: 'get',
    url: '/api/v1/mp/manager/pharmacy/order_app',
    isAuth: true,
  }),

  getPharmacyWithdrawOrgId: entry<NoParams, MiniProgramRecord | string>({
    method: 'get',
    url: '/api/v1/mp/manager/pharmacy/withdraw/org/id',
    requireAuth: true,
  }),

  // Path not confirmed with the server yet.
  getPharmacyBindMiniProgramList: entry({
    method: 'get',
    url: '/api/v1/mp/manager/pharmacy/:pharmacy_id/mini_program',
    requireAuth: true,
  }),
}
