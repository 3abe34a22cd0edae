/*
 * Pins down which method the login page opens with, what a mode switch does to it, which other
 * methods are offered beside it, and from which iOS version Apple sign-in is supported. The
 * functions under test are pure, so the tables pass plain values and need no device or storage.
 */
import { expect, it } from 'vitest'
import { LoginMethod, openingFace, otherMethods, supportsAppleSignIn, withOtherMode } from './loginFace'

const { wechat, password, sms, apple, huawei } = LoginMethod

// A known `loginType` wins over the system and the staff flag: '1' on iOS opens the password form
// outside service mode. 'x' turns into NaN, matches no method and falls back to WeChat.
it.each([
  [{}, 'android', false, { service: false, method: wechat }],
  [{}, 'harmony', false, { service: false, method: huawei }],
  [{}, 'harmony', true, { service: true, method: sms }],
  [{}, 'ios', false, { service: true, method: sms }],
  [{ loginType: '1' }, 'ios', true, { service: false, method: password }],
  [{ loginType: 'x', act: 'x' }, 'android', false, { service: false, method: wechat }],
  [{ act: 'bind-wx' }, 'harmony', true, { binding: 'wechat', service: false, method: wechat }],
  [{ act: 'bind-phone' }, 'ios', false, { binding: 'phone', service: false, method: sms }],
] as const)('opens %j on %s (staff before: %s) as %j', (query, os, wasService, face) => {
  // `toEqual` ignores undefined keys, so rows without a binding may leave `binding` out.
  expect(openingFace(query, os, wasService)).toEqual(face)
})

it('keeps the method of a binding when the mode changes', () => {
  expect(withOtherMode({ service: true, method: password }, 'harmony')).toEqual({ service: false, method: huawei })
  expect(withOtherMode({ binding: 'wechat', service: false, method: wechat }, 'ios').method).toBe(wechat)
})

it.each([
  [{ service: false, method: sms }, {}, []],
  [{ service: false, method: huawei }, { huawei: true }, [wechat]],
  [{ service: true, method: sms }, { apple: true }, [password, apple]],
  [{ service: true, method: wechat, binding: 'wechat' }, { huawei: true }, [huawei]],
  [{ service: false, method: sms, binding: 'phone' }, { apple: true }, []],
] as const)('beside %j on a phone with %j offers %j', (face, phone, offered) => {
  expect(otherMethods(face, { apple: false, huawei: false, ...phone })).toEqual(offered)
})

// The number after "iOS" counts first, so 'iPhone8 IOS 13.0' gives 13 and not 8. An empty string
// gives NaN, which fails the comparison.
it.each([
  ['iOS 12.5', false],
  ['iPhone8 IOS 13.0', true],
  ['17', true],
  ['', false],
])('Apple sign-in on %j: %s', (version, supported) => expect(supportsAppleSignIn('ios', version)).toBe(supported))
