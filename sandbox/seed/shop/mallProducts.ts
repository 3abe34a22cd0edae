/*
 * Builds the mall's products from compact listings. A listing names its spec groups and the
 * combinations on sale; `mallProductOf` derives from them the groups with their values, the
 * details with price and stock, and the totals of the product. All ids are computed from the
 * product id, so they stay the same whenever the table is rebuilt. Prices are in fen.
 */
import type { MallProductRecord, MallSpecDetailRecord } from '@/api/types/mallProduct'
import { defineTable } from '../../core/state'
import { picture } from '../../media/pictures'
import { motif, type Glyph } from '../../media/shopDrawings'
import { pharmacies, PharmacyId } from '../pharmacy/pharmacies'

/** `tea` has two spec groups, with a combination sold out and one disabled; `footBath` is collected at the store. */
export const MallProductId = { tea: 801, oats: 802, footBath: 803, honey: 804, heatPatch: 805 } as const

export interface MallSpecDetail extends Required<Omit<MallSpecDetailRecord, 'values'>> {
  id: number
  value_ids: number[]
}

/**
 * `Required` forces the builder to fill every field that the API record leaves optional.
 */
export interface MallProduct extends Required<MallProductRecord> {
  id: number
  images: string[]
  spec_details: MallSpecDetail[]
}

/** The names of the values, one of each group, then the price in fen, the stock and the grams. */
type Combination = [values: string[], price: number, stock: number, weight: number, enabled?: boolean]

/**
 * Each combination must list its values in the order of `groups`, since they are matched by
 * position.
 */
interface Listing extends Pick<MallProduct, 'id' | 'name' | 'introduction' | 'category_name'> {
  look: [Glyph, hue: number]
  groups: string[]
  combinations: Combination[]
  delivery_by?: MallProduct['delivery_by']
  /** How far the list price lies above the sale price, in fen. */
  saving?: number
}

/**
 * Can be handed straight to `map`, as it takes one parameter and ignores the index.
 */
export function mallProductOf({ look, groups, combinations, saving = 2000, ...fields }: Listing): MallProduct {
  const { id, introduction } = fields
  // Ids grow by one digit per level. Product 801 has groups 8010 and 8011, and the values of the
  // second are 80110, 80111 and 80112. They stay distinct with up to ten groups and ten values in
  // each.
  const specs = groups.map((group, at) => {
    // The set keeps the first appearance of each value, so the order of the combinations decides
    // the order of the choices.
    const names = [...new Set(combinations.map(([values]) => values[at]))]
    const groupId = id * 10 + at
    return {
      id: groupId,
      name: group,
      values: names.map((value, index) => ({ id: groupId * 10 + index, name: value })),
    }
  })
  // `value_ids` follows the order of the groups. The fourth combination of the tea takes the
  // second flavour and the first size: id 80103, code MP801-4, values 80101 and 80110.
  const spec_details = combinations.map(([values, sale_price, stock, weight, is_enabled = true], index) => ({
    id: id * 100 + index,
    code: `MP${id}-${index + 1}`,
    sale_price,
    stock,
    weight,
    is_enabled,
    original_price: sale_price + saving,
    value_ids: specs.flatMap((group, at) => group.values.find((value) => value.name === values[at])?.id ?? []),
  }))
  // The product shows its cheapest combination, whether or not that one is in stock or enabled.
  // For the tea this is 2690, with a list price of 4690. A listing without combinations would give
  // `Infinity`.
  const lowest = Math.min(...spec_details.map((detail) => detail.sale_price))

  return {
    delivery_by: 'dropshipping',
    ...fields,
    specs,
    spec_details,
    code: `MP${id}`,
    sale_price: lowest,
    original_price: lowest + saving,
    supplier_id: 1,
    supplier_name: '杭州禾谷健康产业有限公司',
    category_id: 1,
    description: '门店药师甄选，产地直供，批批检验。',
    cover: picture('goods', motif(...look)),
    images: [picture('goods', motif(...look, introduction)), picture('goods', motif('ShieldCheck', 150, '批批检验'))],
    stock: spec_details.reduce((sum, detail) => sum + detail.stock, 0),
    weight: spec_details[0]?.weight ?? 0,
    pharmacy_id: PharmacyId.live,
    pharmacy_name: pharmacies().get(PharmacyId.live).name,
  }
}

const LISTINGS: Listing[] = [
  {
    id: MallProductId.tea,
    name: '草本养生茶',
    introduction: '独立茶包，一冲即饮',
    category_name: '养生茶饮',
    look: ['Coffee', 28],
    groups: ['口味', '规格'],
    combinations: [
      [['红枣枸杞', '15包'], 2990, 86, 150],
      [['红枣枸杞', '30包'], 5390, 42, 300],
      [['红枣枸杞', '60包礼盒'], 9900, 0, 750],
      [['菊花决明子', '15包'], 2690, 64, 150],
      [['菊花决明子', '30包'], 4890, 18, 300],
      [['菊花决明子', '60包礼盒'], 8900, 10, 750, false],
    ],
  },
  {
    id: MallProductId.oats,
    name: '高纤即食燕麦片',
    introduction: '整粒压制，不加蔗糖',
    category_name: '营养食品',
    look: ['Wheat', 42],
    groups: ['规格'],
    combinations: [
      [['700g'], 2580, 200, 700],
      [['1500g'], 4680, 120, 1500],
    ],
  },
  {
    id: MallProductId.footBath,
    name: '艾草足浴包',
    introduction: '三年陈艾，睡前泡一泡',
    category_name: '居家护理',
    look: ['Leaf', 130],
    delivery_by: 'self_pickup',
    groups: ['规格'],
    combinations: [[['30包'], 1990, 150, 900]],
  },
  {
    id: MallProductId.honey,
    name: '洋槐蜂蜜',
    introduction: '自然成熟，清甜不腻',
    category_name: '营养食品',
    look: ['Flower2', 36],
    groups: ['规格'],
    combinations: [[['500g'], 5800, 75, 500]],
  },
  {
    id: MallProductId.heatPatch,
    name: '生姜暖贴',
    introduction: '恒温发热八小时',
    category_name: '居家护理',
    look: ['Flame', 14],
    saving: 510,
    groups: ['规格'],
    combinations: [[['10片'], 990, 500, 400]],
  },
]

export const mallProducts = defineTable(() => LISTINGS.map(mallProductOf))
