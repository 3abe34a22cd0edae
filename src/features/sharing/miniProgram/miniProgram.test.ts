/*
 * Tests the mini-program features from path building up to launching, sharing and the withdrawal
 * link. The real modules run against a fake phone whose server answers by API entry; each test
 * swaps single answers to provoke a case. Results are read from the requests the phone recorded,
 * the toasts it showed and spies on the device functions. The setup before each test restores
 * working answers, so a test states only what differs.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { ref, type ComponentPublicInstance } from 'vue'
import { phone } from '@testing/phone'
import { apiCatalog, type ApiName } from '@/api/catalog'
import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import { storage } from '@/platform/storage'
import { getLiveStreamingAppInfo } from './ids'
import { launchLiveStreamingMiniProgram } from './launch'
import { shareLivePoster } from './liveMpQrPosterShare'
import { getLiveStreamingMiniProgramQrCode, shareLiveStreamingMiniProgram } from './liveStreamingMpShare'
import { buildMallOrderPayPath } from './paths'
import { buildWithdrawPath, shareWithdrawMiniProgram } from './toWxMiniProgram'

// Stands in for the cropping, so the poster test gets a cover file without drawing on a canvas.
vi.mock('@/features/sharing/share/poster/cropImg', () => ({
  CROP_CANVAS: 'myCanvas',
  cropImg: async () => 'cover.png',
}))

type Answers = Partial<Record<ApiName, unknown>>

/**
 * As an answer, this makes the server reply with status 500 instead of a body.
 */
const REFUSED = Symbol('refused')
const ids = { org_id: 'gh_1', app_id: 'wx1' }
/**
 * The padded text and the number check the normalising: the path below must contain plain 7 and 5.
 */
const live = { bindLiveId: ' 7 ', sharerId: 5 }
const LIVE_PATH = 'pages/live/files/livePlayer/indexMp?live_id=7&sharer_id=5'

/** The server's `data` by entry, with working answers for the rest. */
function serve(changes: Answers = {}) {
  // Entries in `changes` replace the defaults of the same name, as they are spread last.
  const answers = Object.entries({
    getLiveStreamingApp: ids,
    getPharmacyWithdrawOrgId: ids,
    QrCodeMap: { id: 42 },
    getQrCode: { image: 'code.png' },
    getClassSortLink: { url: 'https://wx.test/a' },
    ...changes,
  })
  phone.server = ({ url }) => {
    // Finds the entry whose catalogue address ends the requested one. A request without an entry
    // gets a body whose `data` is undefined.
    const data = answers.find(([name]) => url.endsWith(apiCatalog[name as ApiName].url))?.[1]
    return data === REFUSED ? { status: 500 } : { body: { data } }
  }
}

beforeEach(() => {
  storage.set('Authorization', 'bearer')
  serve()
})

// An order id is trimmed before it is encoded, and a blank one gives no path at all. For the
// withdrawal page, the known environment "3" is kept while the unknown 5 falls back to 1.
it.each([
  [buildMallOrderPayPath(' a&b/c '), 'pages/order/civilianOrderDetail?id=a%26b%2Fc&autoPay=1'],
  [buildMallOrderPayPath(1, { autoPay: false }), 'pages/order/civilianOrderDetail?id=1'],
  [buildMallOrderPayPath(' '), ''],
  [buildWithdrawPath({ path: '/pages/a', env_systeam: '3' }), 'pages/a?env_systeam=3'],
  [buildWithdrawPath({ path: 'pages/a', env_systeam: 5 }), 'pages/a?env_systeam=1'],
])('builds the path %j', (built, path) => expect(built).toBe(path))

// Ids in an inner `data` win over outer ones, so "gh_1" beats "outer". The other rows cover the
// alternative names, blank texts and an answer without data.
it.each([
  [{ data: ids, org_id: 'outer' }, 'gh_1', 'wx1'],
  [{ origin_id: 'gh_2', appid: 'wx2', data: {} }, 'gh_2', 'wx2'],
  [{ org_id: ' ', app_id: '' }, '', ''],
  [null, '', ''],
])('reads the ids of %j', async (data, orgId, appId) => {
  serve({ getLiveStreamingApp: data })
  expect(await getLiveStreamingAppInfo()).toEqual({ orgId, appId })
})

describe('launching', () => {
  it('opens the page without its leading slash', async () => {
    const launch = vi.spyOn(device.wechat, 'launchMiniProgram').mockResolvedValue()
    await launchLiveStreamingMiniProgram('/pages/a?id=1')
    expect(launch).toHaveBeenCalledWith({
      id: 'gh_1',
      path: 'pages/a?id=1',
      webUrl: 'https://m.qihe.invalid/web/#/pages/a?id=1',
    })
  })

  // The first three rows fail before the launch, so their device failure is never used. In the
  // last, the message marks a cancel: the promise rejects, but the list of toasts stays empty.
  it.each([
    ['', ids, undefined, '缺少小程序路径'],
    ['a', REFUSED, undefined, '获取小程序信息失败'],
    ['a', {}, undefined, '缺少小程序配置'],
    ['a', ids, new DeviceError('', 'no-wechat'), '未获取到微信分享服务'],
    ['a', ids, new DeviceError('', 'no-share-services'), '获取分享服务失败'],
    ['a', ids, new DeviceError('已封禁'), '已封禁'],
    ['a', ids, new DeviceError('launch:fail cancel'), undefined],
  ])('rejects, case %#', async (path, data, failure, toast) => {
    serve({ getLiveStreamingApp: data })
    vi.spyOn(device.wechat, 'launchMiniProgram').mockRejectedValue(failure)
    await expect(launchLiveStreamingMiniProgram(path)).rejects.toThrow()
    expect(phone.toasts.at(-1)).toBe(toast)
  })
})

describe('a live room', () => {
  // The picture's address may come as bare text, under `url`, or under `image` in a nested `data`.
  it.each([' code.png ', { url: 'code.png' }, { data: { image: 'code.png' } }])('has the code %j', async (data) => {
    serve({ getQrCode: data })
    expect(await getLiveStreamingMiniProgramQrCode(live)).toBe('code.png')
    expect(phone.requests[0]?.data).toEqual({ value: LIVE_PATH, is_new: true, expire: 24 })
    // Request 0 makes the scene and request 1 fetches the ids, so the picture is request 2. The
    // numeric scene 42 and platform 1 arrive as text.
    expect(phone.requests[2]).toMatchObject({ data: { scene: '42' }, header: { wxapp: 'wx1', platform: '1' } })
  })

  // The rows follow the order of the requests, each failing one step later or in another way: a
  // refusal, or a success that lacks the needed value.
  it.each<[Answers, string]>([
    [{ QrCodeMap: REFUSED }, '链接生成失败'],
    [{ QrCodeMap: { id: '' } }, '链接生成失败'],
    [{ getLiveStreamingApp: { org_id: 'gh_1' } }, '缺少直播小程序 AppID'],
    [{ getQrCode: REFUSED }, '二维码生成失败'],
    [{ getQrCode: {} }, '二维码生成失败'],
  ])('gets no code, case %#', async (answers, toast) => {
    serve(answers)
    await expect(getLiveStreamingMiniProgramQrCode(live)).rejects.toThrow()
    expect(phone.toasts.at(-1)).toBe(toast)
  })

  it('leaves a poster that never gets ready on show, and shares nothing', async () => {
    vi.useFakeTimers()
    const share = vi.spyOn(device.shareSheet, 'isAvailable')
    // The image address stays empty throughout, so the poster never counts as ready.
    const modal = { open: vi.fn(), close: vi.fn(), posterImageUrl: '' }
    const stage = {
      proxy: {} as ComponentPublicInstance,
      posterData: ref({}),
      showPoster: ref(false),
      qrModalRef: ref(modal),
    }
    // The fake clock has to advance while the share is pending, here by 21 × 300 = 6300 ms;
    // awaiting the share alone would never finish.
    await Promise.all([
      shareLivePoster({ ...live, shareChannel: 'other' }, stage),
      vi.advanceTimersByTimeAsync(21 * 300),
    ])
    vi.useRealTimers()
    expect(modal.open).toHaveBeenCalledWith(true)
    expect(stage.showPoster.value).toBe(true)
    expect(share).not.toHaveBeenCalled()
  })

  // Of the three calls, the second lacks a sharer and the third an account id. The array match
  // also checks the length, so exactly one card was sent, and the two toasts belong to the other
  // calls.
  it('is shared as a card only when nothing is missing', async () => {
    const share = vi.spyOn(device.wechat, 'shareMiniProgram').mockResolvedValue()
    await shareLiveStreamingMiniProgram(live)
    await shareLiveStreamingMiniProgram({ bindLiveId: 7 })
    serve({ getLiveStreamingApp: { app_id: 'wx1' } })
    await shareLiveStreamingMiniProgram(live)

    expect(share.mock.calls).toMatchObject([[{ id: 'gh_1', path: LIVE_PATH, title: '直播间' }]])
    expect(phone.toasts).toEqual(['请先登录', '缺少微信小程序原始ID'])
  })
})

describe('the withdrawal link', () => {
  it('is copied where there is no share sheet', async () => {
    const write = vi.spyOn(device.clipboard, 'write').mockResolvedValue()
    await shareWithdrawMiniProgram('other')
    // Request 0 fetched the ids, so this is the scene request. It already carries the app id, and
    // an expiry of 0 for a lasting code.
    expect(phone.requests[1]).toMatchObject({
      data: { value: 'pages/live/files/qhLiveRoom/redPacket?env_systeam=2', is_new: true, expire: 0 },
      header: { wxapp: 'wx1' },
    })
    expect(write).toHaveBeenCalledWith('https://wx.test/a')
    expect(phone.toasts).toEqual(['链接已复制'])
  })

  // A bare text is read as the account id only, which leaves the app id empty. The other two
  // messages differ in word order: one is for an answer without a link, the other for a request
  // that failed.
  it.each<[Answers, string]>([
    [{ getPharmacyWithdrawOrgId: 'gh_1' }, '缺少小程序 AppID，无法生成短链'],
    [{ getClassSortLink: {} }, '短链生成失败'],
    [{ QrCodeMap: REFUSED }, '生成短链失败'],
  ])('fails, case %#', async (answers, toast) => {
    serve(answers)
    await shareWithdrawMiniProgram('other')
    expect(phone.toasts.at(-1)).toBe(toast)
  })
})
