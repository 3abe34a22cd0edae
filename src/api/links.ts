import { entry, signed } from './entry'
import type { Id, NoParams } from './types/common'
import type { CodePicture, LiveDomains, MiniProgramRecord, SceneMapping, ShortLinkParams } from './types/links'

/** QR codes, scene codes, posters and the links into a pharmacy's mini programs. */
export const linksApi = {
  getQrCode: signed<{ scene: Id; page: string }, CodePicture>('get /api/v1/mp/manager/qrcode/wxa'),

  getWechatOaQrcode: signed<{ scene: string; expire: number }, CodePicture>('get /api/v1/mp/manager/wechat/oa/qrcode'),

  QrCodeMap: signed<SceneMapping, { id: Id }>('post /api/v1/mp/manager/qrcode/wxa/mapping'),

  QrCodeGet: entry<{ id: Id }, string>({
    method: 'get',
    url: '/api/v1/mp/manager/qrcode/wxa/mapping/:id',
    reload: true,
  }),

  getSharePoster: entry<NoParams, { image: string }[]>({ method: 'get', url: '/items/share_poster', cms: true }),

  getClassSortLink: signed<ShortLinkParams, string | { url: string }>('get /api/v1/mp/manager/wechat/urllink'),

  getshortlink: entry({ method: 'get', url: '/api/v1/mp/manager/wechat/shortlink', isAuth: true }),

  getLiveDomain: entry<NoParams, LiveDomains>({ method: 'get', url: '/api/v1/mp/manager/live/domain', isAuth: true }),

  getLiveApp: signed<NoParams, MiniProgramRecord>('get /api/v1/mp/manager/pharmacy/live_app'),

  getLiveStreamingApp: signed<NoParams, MiniProgramRecord>('get /api/v1/mp/manager/pharmacy/live_streaming_app'),

  getOrderApp: entry<NoParams, MiniProgramRecord>({
    method: 'get',
    url: '/api/v1/mp/manager/pharmacy/order_app',
    isAuth: true,
  }),

  getPharmacyWithdrawOrgId: signed<NoParams, MiniProgramRecord | string>(
    'get /api/v1/mp/manager/pharmacy/withdraw/org/id',
  ),

  // Path not confirmed with the server yet.
  getPharmacyBindMiniProgramList: signed('get /api/v1/mp/manager/pharmacy/:pharmacy_id/mini_program'),
}
