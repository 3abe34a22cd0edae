/*
 * Tests the way from the server's download settings to a finished link. Only the requests are
 * replaced; the user store and the storage are real and are filled again before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { toDownloadChannels } from './channels'
import { createDownloadLink } from './downloadLink'

/**
 * Vitest moves `vi.mock` above the imports, so the object that its factory uses must be hoisted
 * too.
 */
const server = vi.hoisted(() => ({ QrCodeMap: {}, getLiveDomain: {} }))
// The answer is looked up on each call, which lets a test change it by assigning to `server`.
vi.mock('@/common/request', () => ({ apiRequest: async (name: keyof typeof server) => ({ data: server[name] }) }))

const linksFor = (config: Record<string, object>) => Promise.all(toDownloadChannels(config).map(createDownloadLink))

beforeEach(() => {
  server.QrCodeMap = { id: 42 }
  server.getLiveDomain = { app_domain: 'https://app.test', feishu_domain: 'https://member.test/' }
  useUserStore().SET_USERINFO({ id: 5 })
  storage.set('env_systeam', 3)
})

it("lists the known stores in the server's order, each with its share targets", () => {
  const channels = toDownloadChannels({
    honor: { share_platforms: ['WeChat '], video_url: { url: ' a.mp4 ' } },
    meizu: {},
    oppo: 'off',
    vivo: { share_platforms: ['wecom', 'wecom'], video_url: 'b.mp4' },
    ios: { share_platforms: ['qq'] },
  })
  // An unknown store and a setting that is no record both disappear. Of the targets, "WeChat " is
  // trimmed and lower-cased, a repeated one appears once, and a list with only unknown ones gives
  // both.
  expect(channels).toMatchObject([
    { name: '荣耀', sharePlatforms: ['wechat'], video_url: 'a.mp4' },
    { name: 'vivo', sharePlatforms: ['other'], video_url: 'b.mp4' },
    { name: '苹果', sharePlatforms: ['wechat', 'other'], video_url: '' },
  ])
})

// One row for each branch of `createDownloadLink`; the last shows that `method` changes nothing
// outside iOS.
it.each([
  [{ ios: { method: ' Market ' } }, 'https://app.test?call_code=42&env_systeam=3'],
  [{ ios: {} }, '&android_schema=cjapp%3A%2F%2Fa%2Fc%2F42%3Fenv_systeam%3D3'],
  [{ vivo: { method: 'market' } }, 'https://member.test/member-login?scene=42&env=3'],
])('links %j to %s', async (config, link) => {
  expect(await linksFor(config)).toEqual([expect.stringContaining(link)])
})

it('makes no link without a scene code or a user', async () => {
  server.QrCodeMap = {}
  expect(await linksFor({ ios: {} })).toEqual([undefined])
  server.QrCodeMap = { id: 42 }
  useUserStore().SET_USERINFO(null)
  expect(await linksFor({ ios: {} })).toEqual([undefined])
})
