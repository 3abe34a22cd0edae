/**
 * Pairs each form check with the message for a value that fails it. The pattern rules read the
 * value as text through `matchesPattern`, so a number and its text are judged alike, and
 * `patternRule` accepts what fits at least one of its patterns.
 */
export interface ValidationRule {
  readonly validate: (value: unknown) => boolean
  readonly message: string
}

const MOBILE = /^1[3-9]\d{9}$/
const LANDLINE = /^0\d{2,3}-?\d{7,8}(-\d{1,5})?$/
const HOTLINE = /^[48]00-?\d{3}-?\d{4}$/
const SHORT_NUMBER = /^\d{4,6}$/
/**
 * Eighteen characters: the birth year starts with 19 or 20, the month is 01 to 12, the day 01 to
 * 31, and the last place may be a capital X.
 */
const ID_CARD = /^[1-9]\d{5}(19|20)\d\d(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dX]$/
const EMAIL = /^[\w.-]+@[a-zA-Z\d.-]+\.[a-zA-Z]{2,6}$/
const AMOUNT = /^\d+(\.\d{0,2})?$/

/** Tests the value as text; an absent value matches nothing. */
export function matchesPattern(value: unknown, pattern: RegExp): boolean {
  // Unlike `test`, `search` keeps no position between calls when the pattern is global.
  return value !== null && value !== undefined && String(value).search(pattern) !== -1
}

function patternRule(patterns: RegExp[], message: string): ValidationRule {
  return { validate: (value) => patterns.some((pattern) => matchesPattern(value, pattern)), message }
}

/** Ready-made rules for `FormValidator`. */
export const validationRules = {
  required: {
    validate: (value: unknown) => value !== null && value !== undefined && value !== '',
    message: '此项不能为空',
  },
  phone: patternRule([MOBILE], '请输入正确的手机号'),
  phoneOrLandline: patternRule([MOBILE, LANDLINE, HOTLINE, SHORT_NUMBER], '请输入正确的电话号码'),
  idCard: patternRule([ID_CARD], '请输入正确的身份证号'),
  email: patternRule([EMAIL], '请输入正确的邮箱地址'),
  number: patternRule([AMOUNT], '请输入正确的数值，最多保留2位小数'),
  positiveNumber: {
    // "0.00" fits the pattern and is refused only by the comparison with zero.
    validate: (value: unknown) => matchesPattern(value, AMOUNT) && Number(value) > 0,
    message: '请输入大于0的数值，最多保留2位小数',
  },
  minLength: (length: number, label: string): ValidationRule => ({
    // Spreading counts code points, so "𠮷" is one character although its `length` is 2; an absent
    // value counts as none.
    validate: (value) => [...String(value ?? '')].length >= length,
    message: `${label}最少${length}个字符`,
  }),
} as const
