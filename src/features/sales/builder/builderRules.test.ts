/*
 * Pins the rules that stand between a typed order and its questions. One table feeds prices to
 * priceProblem against a package of 100, another spreads partial drafts over a valid base so that
 * each row changes only what it tests, and the rest cover gender and age. An expected empty string
 * means that nothing is wrong.
 */
import { describe, expect, it } from 'vitest'
import { ageText, draftProblem, genderOf, priceProblem, type OrderDraft } from './builderRules'

/**
 * The second to last digit tells the sex, even for a woman and odd for a man.
 */
const WOMAN = '330102195803120020'
const MAN = '330102195803120011'
const PHONE = '13800000001'
const known = { name: '李秀英', phone: PHONE }

// The row '1.2.3' matters because NaN would pass every comparison, so asNumber has to turn it into
// a number below the floor.
describe('a one-price', () => {
  it.each([
    ['80', 'online', '', 80, ''],
    ['79.99', 'online', '', 80, '不能小于最低优惠价'],
    ['99', 'online', '', 0, '不能小于最低优惠价'],
    ['1.2.3', 'cod', '', 80, '不能小于最低优惠价'],
    ['100.01', 'online', '', 80, '不能大于原价'],
    ['90', 'deposit', '', 80, '预付金必须大于0'],
    ['90', 'deposit', '101', 80, '预付金不能大于套餐金额'],
    ['90', 'deposit', '90', 80, '一口价必须大于预付金'],
  ] as const)('of %s, %s %s, down to %i percent', (price, pay_method, deposit, min_discount, problem) => {
    expect(priceProblem({ price, pay_method, deposit }, { id: 1, price: 100, min_discount })).toBe(problem)
  })
})

describe('going on to the questions', () => {
  const address = { name: '', phone: '', region: '', address: '' }
  const draft = { memberId: 1, personId: 1, price: 1, deposit: 0, member: known, address }

  // An age of 0 counts as missing. The 15-digit number passes when no ID card is needed, but
  // yields no gender, hence the other message.
  it.each<[Partial<OrderDraft>, boolean, string]>([
    [{ person: { ...known, age: 60, sex: '女' } }, false, ''],
    [{ person: { ...known, age: 0, sex: '女' } }, false, '请补充身份证或填写年龄和性别'],
    [{ person: { ...known, age: 60, sex: '女' } }, true, '用药人身份证不能为空'],
    [{ person: { ...known, id_card: '330102580312002' } }, true, '用药人身份证号必须是18位'],
    [{ person: { ...known, id_card: '330102580312002' } }, false, '无效身份证号'],
    [{ person: { ...known, id_card: WOMAN }, member: { name: '李' } }, true, '请补充会员手机号'],
    [{ person: { ...known, id_card: WOMAN }, address: { ...address, name: '李' } }, true, '请填写完整收货地址或都不填'],
  ])('with %j', (fields, needsIdCard, problem) => {
    expect(draftProblem({ ...draft, ...fields }, needsIdCard)).toBe(problem)
  })

  // The person's own sex wins over their ID card, and the member is asked last.
  it.each([
    [{ sex: '女', id_card: MAN }, { sex: '男' }, 'female'],
    [{ id_card: MAN }, { sex: '女' }, 'male'],
    [{}, { id_card: WOMAN }, 'female'],
  ])('asks %j of the member %j as %s', (person, member, gender) => {
    expect(genderOf({ person, member })).toBe(gender)
  })
})

it('tells no age from an ID number whose date does not exist', () => {
  expect(ageText({ id_card: '330102195802300020' })).toBe('暂无')
  // The number is in seconds: midnight of 12 March 1958 at UTC+8, the date in WOMAN. Comparing two
  // results keeps the test from ageing.
  expect(ageText({ birth_date: -372_672_000 })).toBe(ageText({ id_card: WOMAN }))
})
