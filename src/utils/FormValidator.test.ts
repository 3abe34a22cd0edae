/*
 * Checks the validator on a small form whose rules cover each kind but the optional one: required,
 * pattern, function, a shared rule and none at all. One test follows the error texts through
 * failing and mended input, the other the submit check that only reads them.
 */
import { expect, it } from 'vitest'
import { computed } from 'vue'
import { FormValidator } from './FormValidator'
import { validationRules } from './validationRules'

const FILLED = { name: '王芳', phone: '13800001111', code: '1234', age: 30, note: '无' }

function createValidator() {
  return new FormValidator({
    name: [{ required: true }],
    phone: [{ required: true, message: '请输入手机号' }, validationRules.phone],
    code: [{ required: false }, { pattern: /^\d{4}$/g, message: '验证码有误' }],
    age: [(value) => ({ validate: Number(value) > 0, message: '请输入年龄' })],
    note: [],
  })
}

it('marks every field with its first failing rule, and clears it once mended', () => {
  const validator = createValidator()
  expect(validator.validateForm({})).toEqual({ valid: false, errorMsg: '此项不能为空' })
  expect(validator.getErrors()).toEqual({
    name: '此项不能为空',
    phone: '请输入手机号',
    code: '验证码有误',
    age: '请输入年龄',
    note: '',
  })
  expect(validator.validateForm({ ...FILLED, phone: '138' }).errorMsg).toBe('请输入正确的手机号')
  // The `g` flag on the `code` pattern matters here: a bare `test` would keep `lastIndex` at 4
  // after matching "1234" above and fail this second time.
  expect(validator.validateForm(FILLED)).toEqual({ valid: true, errorMsg: '' })
})

it('enables submitting when every field is filled and unmarked, without running a rule', () => {
  const validator = createValidator()
  // 0 counts as unfilled, even for a field without rules.
  expect(validator.isFormValid({ ...FILLED, note: 0 })).toBe(false)

  const canSubmit = computed(() => validator.isFormValid({ ...FILLED, phone: '138' }))
  expect(canSubmit.value).toBe(true)
  validator.validateField('phone', '138')
  // The computed value was already read as true, so this also proves that `errors` is reactive.
  expect(canSubmit.value).toBe(false)
})
