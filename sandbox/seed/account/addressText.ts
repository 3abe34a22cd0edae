import type { DeliveryAddress } from '@/api/types/address'
import { regionsIn } from './regions'

const LABELS = /(收货人|收件人|联系人|姓名|手机号码?|手机|联系电话|电话|所在地区|详细地址|收货地址|地址)\s*[:：]/g
const MOBILE = /(?<!\d)1[3-9]\d[ -]?\d{4}[ -]?\d{4}(?!\d)/
const PERSON = /^[\u4e00-\u9fa5·]{2,4}$/

const shortName = (name: string) => name.replace(/(省|市|维吾尔自治区)$/, '')

const districts = regionsIn('').flatMap((province) =>
  regionsIn(String(province.code)).flatMap((city) =>
    regionsIn(String(city.code)).map((district) => {
      // The province and the city may be shortened or left out.
      const above = [province, city].map(({ name }) => `(?:(?:${name}|${shortName(name)})\\s*)?`).join('')
      return { region: `${province.name} ${city.name} ${district.name}`, pattern: new RegExp(above + district.name) }
    }),
  ),
)

/** Finds the receiver, the phone number and the address in a text, in any order. What it cannot find is empty. */
export function parseAddressText(text: string): DeliveryAddress {
  const phone = MOBILE.exec(text)?.[0] ?? ''
  const district = districts.find(({ pattern }) => pattern.test(text))
  const [before = '', after = ''] = text
    .replace(LABELS, ' ')
    .replace(MOBILE, ' ')
    .split(district?.pattern ?? /$/)

  const words = (part: string) => part.split(/[\s,，。;；]+/).filter(Boolean)
  const [leading, trailing] = [words(before), words(after)]
  const name = [...leading, ...trailing.slice(1).reverse()].find((word) => PERSON.test(word)) ?? ''
  const street = (district ? trailing : leading).filter((word) => word !== name)
  return { name, phone: phone.replace(/\D/g, ''), region: district?.region ?? '', address: street.join('') }
}
