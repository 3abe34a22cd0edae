/*
 * Holds the checks and wordings for an order that a representative puts together for a member.
 * Each check returns the first problem as text ready to show, or an empty string, so the order of
 * the tests decides which message appears. priceProblem judges the typed terms against the
 * package, while draftProblem goes through person, member and address and ends with genderOf,
 * because the questions are loaded by gender. Nothing here changes the draft.
 */
import type { DeliveryAddress } from '@/api/types/address'
import type { FamilyMember } from '@/api/types/family'
import type { MedicinePayMethod } from '@/api/types/order'
import type { PackageRecord } from '@/api/types/packages'
import { isPartlyFilled } from '@/features/account/address/deliveryAddress'
import { minimumPrice, PAY_METHOD_TEXTS, type TypedTerms } from '@/features/archives/terms/priceTerms'
import { genderOfSex, type Gender } from '@/features/health/questions/template'
import { ageOf } from '@/utils/age'
import { sexFromIdCard } from '@/utils/idCard'
import { asNumber } from '@/utils/loose'
import type { Yuan } from '@/utils/money'
import { validationRules } from '@/utils/validationRules'

/**
 * Serves members and medication persons alike, so every field may be missing.
 */
export type Person = Partial<Pick<FamilyMember, 'name' | 'phone' | 'id_card' | 'sex' | 'age'>> & {
  birth_date?: number | string
}

/** What the representative has settled in the member step. */
export interface OrderDraft {
  /**
   * Zero until a member is chosen; useTableBuilder relies on that to tell a first choice from a
   * change.
   */
  memberId: number
  personId: number
  member: Person
  person?: Person
  address: DeliveryAddress
  price: Yuan
  /** Missing until the first package brings its own. */
  pay_method?: MedicinePayMethod
  deposit: Yuan
}

const ID_CARD_LENGTH = 18
const isPhone = validationRules.phone.validate

export const PAY_CHOICES = { online: '全额预付', deposit: '预付金+货到付款', cod: '货到付款' } as const

/**
 * A missing or unlisted method reads as cash on delivery.
 */
export const payMethodLabel = (method: MedicinePayMethod = 'cod') =>
  method === 'intention_deposit' ? PAY_METHOD_TEXTS[method] : (PAY_CHOICES[method] ?? PAY_CHOICES.cod)

/** A package without a lowest discount is sold at its own price only. */
export const lowestPrice = ({ price = 0, min_discount }: PackageRecord) =>
  min_discount ? minimumPrice(price, min_discount) : price

export function priceProblem(typed: TypedTerms, goods: PackageRecord) {
  const [price, deposit, full] = [asNumber(typed.price), asNumber(typed.deposit), asNumber(goods.price)]
  // The test against zero still matters when the package has no price, since the lowest price is
  // then 0 too.
  if (price <= 0 || price < lowestPrice(goods)) return '不能小于最低优惠价'
  if (price > full) return '不能大于原价'
  if (typed.pay_method !== 'deposit') return ''
  if (deposit <= 0) return '预付金必须大于0'
  if (deposit > full) return '预付金不能大于套餐金额'
  // With a full price of 100, a price of 90 and a deposit of 95 get past the line above and are
  // refused here. Equal amounts are refused too.
  return price > deposit ? '' : '一口价必须大于预付金'
}

export function ageText(person: Person) {
  const age = ageOf(person, ['age', 'birth_date', 'id_card'])
  // Only undefined reads as unknown, so an age of 0 would show as 0岁.
  return age === undefined ? '暂无' : `${age}岁`
}

function personProblem({ name, phone, id_card, age, birth_date, sex }: Person, needsIdCard: boolean) {
  if (!name) return '用药人姓名不能为空'
  if (!phone) return '用药人手机号不能为空'
  if (!isPhone(phone)) return '用药人手机号格式不正确'
  // Without a required ID card, either any ID number will do, or a sex together with an age or
  // birth date.
  if (!needsIdCard) return id_card || ((age || birth_date) && sex) ? '' : '请补充身份证或填写年龄和性别'
  if (!id_card) return '用药人身份证不能为空'
  return id_card.length === ID_CARD_LENGTH ? '' : '用药人身份证号必须是18位'
}

/** What keeps the representative from going on to the questions; empty when nothing does. */
export function draftProblem({ person, member, address }: OrderDraft, needsIdCard: boolean) {
  const ofPerson = person ? personProblem(person, needsIdCard) : '请选择用药人信息'
  if (ofPerson) return ofPerson
  if (!member.name) return '请补充会员姓名'
  if (!member.phone) return '请补充会员手机号'
  if (!isPhone(member.phone)) return '会员手机号格式不正确'
  // An address left wholly blank is accepted; one begun must be complete.
  if (isPartlyFilled(address)) return '请填写完整收货地址或都不填'
  if (address.phone && !isPhone(address.phone)) return '收货人手机号格式不正确'
  if (genderOf({ person, member })) return ''
  // An ID number that is present but gave no gender is unreadable; without one, the sex has yet to
  // be chosen.
  return person?.id_card || member.id_card ? '无效身份证号' : '请选择性别'
}

/** The medication person's gender, falling back to the member's when it is not known. */
export function genderOf({ person = {}, member }: Pick<OrderDraft, 'person' | 'member'>): Gender | undefined {
  // Values other than 男 and 女 are skipped, so an unknown stored sex falls through to the ID
  // number.
  const sex = [person.sex, sexFromIdCard(person.id_card), member.sex, sexFromIdCard(member.id_card)].find(
    (known) => known === '男' || known === '女',
  )
  return sex ? genderOfSex(sex) : undefined
}
