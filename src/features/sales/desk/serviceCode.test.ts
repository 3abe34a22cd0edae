/*
 * Checks that createServiceCode still delivers its link when another page opens before the answer
 * arrives.
 */
import { phone } from '@testing/phone'
import { expect, it } from 'vitest'
import { storage } from '@/platform/storage'
import { createServiceCode } from './serviceCode'

it('makes the code also while another page covers it', async () => {
  storage.set('Authorization', 'token')
  phone.server = async () => ({ body: { data: { id: 7, feishu_domain: 'https://qihe.invalid/' } } })
  const code = createServiceCode('5')
  // Pushed after the call has started but before it is awaited, so the requests finish under the
  // other page.
  phone.pages.push({ route: 'pages/another' })
  expect(await code).toEqual({ link: expect.stringContaining('/member-login?scene=7') })
})
