/*
 * Runs useLiveShare in a test page where WeChat's promise never settles, so that only the return
 * to the page can end a share.
 */
import { phone } from '@testing/phone'
import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { usePageShow } from '@/composables/usePageShow'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { inPage } from '../../../../tests/unit/scope'
import { useLiveShare } from './useLiveShare'

vi.mock('@/composables/usePageShow')

const live = { channel: 'wechat', bindLiveId: '9', title: '血压课', coverUrl: '', campPeriod: '' } as const

it('shares once for two taps, and again after a return from a WeChat that never answered', async () => {
  storage.set('Authorization', 'bearer')
  storage.set('userinfo', { id: 5 })
  phone.server = () => ({ body: { data: { id: 42, app_domain: 'https://app.test' } } })
  const shareWebPage = vi.spyOn(device.wechat, 'shareWebPage').mockReturnValue(new Promise(() => {}))
  const { share } = inPage(() => useLiveShare(ref())).result

  const taps = Promise.all([share('link2', live), share('link2', live)])
  await vi.waitFor(() => expect(shareWebPage).toHaveBeenCalledOnce())
  // Calls the callback that useLiveShare registered, which resolves its side of the race. Without
  // this the first tap would never finish and the next line would wait for good.
  vi.mocked(usePageShow).mock.lastCall?.[0]()
  await taps

  // Not awaited, since WeChat does not answer this share either.
  void share('link2', live)
  await vi.waitFor(() => expect(shareWebPage).toHaveBeenCalledTimes(2))
})
