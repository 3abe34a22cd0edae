/*
 * Follows the loading overlay of a withdrawal across two pages, counting the calls that show and
 * hide it. The counts run on through the test, so the second page is judged against the total the
 * first one left.
 */
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { expect, it, vi } from 'vitest'
import { device } from '@/platform/device'
import { showLoading } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { useRedPackets } from './useRedPackets'

vi.mock('@/composables/usePageShow')

it('takes its own overlay down when the page closes, and leaves the next page the one it shows', async () => {
  storage.set('Authorization', 'token')
  phone.server = () => ({ body: { data: {} } })
  vi.spyOn(device.merchantTransfer, 'requestMerchantTransfer').mockResolvedValue()

  const withdrawn = inPage(() => useRedPackets())
  void withdrawn.result.withdraw(9)
  // The second overlay is the one still up when the page is left, so leaving has to hide it.
  await vi.waitFor(() => expect(uni.showLoading).toHaveBeenCalledTimes(2))
  withdrawn.leave()
  expect(uni.hideLoading).toHaveBeenCalledTimes(2)

  const { leave } = inPage(() => useRedPackets())
  // This overlay was not put up through the composable, so leaving must not add a third hide.
  showLoading()
  leave()
  expect(uni.hideLoading).toHaveBeenCalledTimes(2)
})
