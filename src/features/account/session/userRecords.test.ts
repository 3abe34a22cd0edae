/*
 * Shows which fields of the stored user a further sign-in may change, and what a binding changes
 * beyond that.
 */
import { expect, it } from 'vitest'
import { addBinding, addIdentity } from './userRecords'

/**
 * The fields found in both records all differ, so each expectation reveals which side a value came
 * from.
 */
const stored = { token: 'old', nick_name: '秀英', head_img_url: 'own.png', phone: '138' }
const answer = { token: 'new', nick_name: '微信名', head_img_url: 'wechat.png', phone: '139', union_id: 'u' }

it('takes only the identity that was proved', () => {
  expect(addIdentity(stored, answer, 'wechat')).toEqual({ ...stored, union_id: 'u' })
  expect(addIdentity(stored, answer, 'phone')).toEqual({ ...stored, phone: '139' })
})

it("a binding also takes the new token and WeChat's avatar", () => {
  expect(addBinding(stored, answer, 'wechat')).toEqual({ ...answer, nick_name: '秀英', phone: '138' })
  expect(addBinding(stored, { phone: '139' }, 'phone')).toEqual({ ...stored, phone: '139' })
})
