/*
 * Runs `withdrawRedPacket` from the server's answer to its outcome, with the phone and server
 * simulated and the device calls spied on. Each test checks both the returned outcome and what the
 * user was told.
 */
import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { withdrawRedPacket } from './withdrawRedPacket'

const ticket = { mch_id: 'm', package_info: 'p', appid: 'a' }
/**
 * Toasts and modals go into one list, so an empty list shows that a cancelled transfer ends
 * without a word.
 */
const shown = () => [...phone.toasts, ...phone.modals.map((modal) => modal.content)]

it.each([
  ['legacy', { old_version: true }, undefined, ['提现已发起，请留意微信通知。']],
  ['legacy', { dold_version: true }, undefined, ['提现已发起，请留意微信通知。']],
  ['transferred', ticket, undefined, ['提现成功！']],
  ['cancelled', ticket, new DeviceError('cancel'), []],
  ['failed', ticket, new DeviceError('余额不足'), ['栖禾健康余额不足']],
  ['fallback', ticket, new DeviceError('', 'unavailable'), ['红包提现需要微信小程序提现']],
  ['fallback', null, undefined, ['红包提现需要微信小程序提现']],
])('ends as %s for %j', async (outcome, data, failure, messages) => {
  const transfer = vi.spyOn(device.merchantTransfer, 'requestMerchantTransfer')
  transfer.mockImplementation(() => (failure ? Promise.reject(failure) : Promise.resolve()))
  phone.server = () => ({ body: { data } })

  expect(await withdrawRedPacket('marketing', 9)).toEqual({ outcome })
  expect(shown()).toEqual(messages)
  // Compared by identity: only the rows that use `ticket` itself may reach WeChat, with the fields
  // renamed. The legacy answers and null end before that.
  expect(transfer.mock.calls).toEqual(data === ticket ? [[{ mchId: 'm', package: 'p', appId: 'a' }]] : [])
})

it('names the user and the time when the server refuses the payout', async () => {
  useUserStore().SET_USERINFO({ id: 1, wechat_user_id: 201 })
  phone.server = () => ({ status: 400, body: { code: 401108, msg: '未实名' } })
  expect(await withdrawRedPacket('course', 9)).toMatchObject({ outcome: 'refused', error: { code: 401108 } })
  // The message names `wechat_user_id`, 201, and not the `id` 1, and ends in the server's own
  // text.
  expect(shown()).toEqual([expect.stringMatching(/^用户201于\d{4}-\d\d-\d\d \d\d:\d\d提现申请失败，未实名$/)])
})

it('leads to the mini program when the user takes up the fallback', async () => {
  const launch = vi.spyOn(device.wechat, 'launchMiniProgram').mockResolvedValue()
  storage.set('Authorization', 'bearer')
  // The request for the mini program's id gets padded text, which must arrive trimmed at the
  // launch; other requests get the ticket.
  phone.server = ({ url }) => ({ body: { data: url.endsWith('/org/id') ? ' gh_3 ' : ticket } })
  await withdrawRedPacket('course', 9)
  phone.modals[0]?.close(true)

  const page = { id: 'gh_3', path: 'pages/live/files/qhLiveRoom/redPacket?env_systeam=2' }
  // `withdrawRedPacket` does not await its offer, so the launch follows some time after the modal
  // is closed.
  await vi.waitFor(() => expect(launch.mock.calls).toMatchObject([[page]]))
})
