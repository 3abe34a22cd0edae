/*
 * Seeds the medicine catalogue and its two levels of categories. Each row holds what is particular
 * to a medicine, and `medicineOf` derives the rest, from packaging and codes to leaflet texts, out
 * of the type, the spec and the position in the list. The position matters most: it sets the id,
 * by which `MedicineId` and the data of other modules refer to a medicine, so new rows belong at
 * the end.
 */
import type { BuyerComment, MedicineDetailRecord } from '@/api/types/medicine'
import { defineTable } from '../../core/state'
import { picture } from '../../media/pictures'
import { pharmacies, PharmacyId } from '../pharmacy/pharmacies'
import { daysAgo } from '../time'

export const categories = [
  { id: 1, title: '家庭常备' },
  { id: 2, title: '慢病用药' },
  { id: 3, title: '滋补保健' },
  { id: 4, title: '医疗器械' },
]

/**
 * `parent_id` is what links a subcategory to its category; that the ids begin with the same digit
 * is not relied on.
 */
export const subCategories = [
  { id: 11, parent_id: 1, title: '感冒咳嗽' },
  { id: 12, parent_id: 1, title: '肠胃用药' },
  { id: 13, parent_id: 1, title: '风湿骨科' },
  { id: 14, parent_id: 1, title: '五官用药' },
  { id: 21, parent_id: 2, title: '心脑血管' },
  { id: 22, parent_id: 2, title: '糖尿病' },
  { id: 31, parent_id: 3, title: '维矿物质' },
  { id: 32, parent_id: 3, title: '中药滋补' },
  { id: 41, parent_id: 4, title: '家用检测' },
]

/** `cold`, `cough` and `calcium` are sold over the counter, `pressure` on prescription, `strict` not on the network. */
export const MedicineId = { cold: 1, cough: 5, strict: 8, pressure: 18, calcium: 34 } as const

/**
 * `type` steers most of the derived fields. `disease` separates its entries with single spaces,
 * which the builder later turns into 、 for the indication.
 */
type Row = [subCategory: number, type: string, name: string, spec: string, price: number, disease: string, made: string]

// A medicine's id is its place in this list, from 1.
const ROWS: Row[] = [
  [11, 'OTC', '感冒灵颗粒', '10g*9袋', 15.8, '感冒 头痛 发热 鼻塞', '三叉苦、岗梅、金盏银盘、对乙酰氨基酚'],
  [11, 'OTC', '风寒感冒颗粒', '8g*10袋', 12.5, '风寒感冒 咳嗽', '麻黄、葛根、紫苏叶、防风'],
  [11, 'OTC', '板蓝根颗粒', '10g*20袋', 13.9, '感冒 咽喉肿痛', '板蓝根'],
  [11, 'OTC', '复方氨酚烷胺片', '12片', 9.9, '感冒 发热', '对乙酰氨基酚、盐酸金刚烷胺'],
  [11, 'OTC', '川贝枇杷糖浆', '150ml', 22, '咳嗽 痰多', '川贝母流浸膏、桔梗、枇杷叶'],
  [11, 'OTC', '布洛芬缓释胶囊', '0.3g*20粒', 18.6, '发热 头痛 关节痛', '布洛芬'],
  [11, 'RX', '阿莫西林胶囊', '0.25g*24粒', 11.2, '呼吸道感染 中耳炎', '阿莫西林'],
  [11, 'RX', '复方甘草片', '100片', 16, '咳嗽', '甘草浸膏粉、阿片粉'],
  [12, 'OTC', '健胃消食片', '0.8g*32片', 8.8, '消化不良 腹胀', '太子参、陈皮、山药、山楂'],
  [12, 'OTC', '蒙脱石散', '3g*10袋', 17.5, '腹泻', '蒙脱石'],
  [12, 'OTC', '铝碳酸镁咀嚼片', '0.5g*20片', 24.8, '胃痛 胃酸过多', '铝碳酸镁'],
  [12, 'OTC', '藿香正气口服液', '10ml*10支', 19.8, '暑湿感冒 呕吐', '广藿香油、苍术、陈皮'],
  [13, 'OTC', '麝香壮骨膏', '7cm*10cm*8贴', 14.5, '关节痛 腰痛', '人工麝香、薄荷脑、樟脑'],
  [13, 'OTC', '氨基葡萄糖胶囊', '0.75g*30粒', 68, '骨关节炎', '盐酸氨基葡萄糖'],
  [13, 'RX', '塞来昔布胶囊', '0.2g*12粒', 32.6, '骨关节炎 类风湿关节炎', '塞来昔布'],
  [14, 'OTC', '玻璃酸钠滴眼液', '0.1%*10ml', 36, '干眼症', '玻璃酸钠'],
  [14, 'OTC', '氯雷他定片', '10mg*12片', 21.3, '过敏性鼻炎 荨麻疹', '氯雷他定'],
  [21, 'RX', '苯磺酸氨氯地平片', '5mg*28片', 28.5, '高血压 冠心病', '苯磺酸氨氯地平'],
  [21, 'RX', '硝苯地平控释片', '30mg*14片', 35.8, '高血压 心绞痛', '硝苯地平'],
  [21, 'RX', '缬沙坦胶囊', '80mg*14粒', 26.4, '高血压', '缬沙坦'],
  [21, 'RX', '厄贝沙坦片', '0.15g*14片', 19.6, '高血压', '厄贝沙坦'],
  [21, 'RX', '氯沙坦钾片', '50mg*14片', 42, '高血压', '氯沙坦钾'],
  [21, 'RX', '酒石酸美托洛尔片', '25mg*20片', 8.6, '高血压 心律失常', '酒石酸美托洛尔'],
  [21, 'RX', '富马酸比索洛尔片', '5mg*10片', 23.9, '高血压 冠心病', '富马酸比索洛尔'],
  [21, 'RX', '阿托伐他汀钙片', '20mg*14片', 45.5, '高胆固醇血症 冠心病', '阿托伐他汀钙'],
  [21, 'RX', '瑞舒伐他汀钙片', '10mg*14片', 39.9, '高胆固醇血症', '瑞舒伐他汀钙'],
  [21, 'RX', '阿司匹林肠溶片', '100mg*30片', 14.8, '冠心病 脑卒中', '阿司匹林'],
  [21, 'RX', '硫酸氢氯吡格雷片', '75mg*14片', 56, '心肌梗死 脑卒中', '硫酸氢氯吡格雷'],
  [21, 'RX', '复方丹参片', '60片', 12.9, '冠心病 心绞痛', '丹参、三七、冰片'],
  [21, 'RX', '银杏叶片', '19.2mg*24片', 17.2, '胸痹 脑梗死', '银杏叶提取物'],
  [22, 'RX', '盐酸二甲双胍片', '0.5g*60片', 18.9, '2型糖尿病', '盐酸二甲双胍'],
  [22, 'RX', '阿卡波糖片', '50mg*30片', 33, '2型糖尿病', '阿卡波糖'],
  [22, 'RX', '格列美脲片', '2mg*30片', 27.6, '2型糖尿病', '格列美脲'],
  [31, 'OTC', '碳酸钙D3片', '600mg*60片', 49, '骨质疏松', '碳酸钙、维生素D3'],
  [31, 'OTC', '维生素C咀嚼片', '100mg*60片', 16.8, '维生素C缺乏', '维生素C'],
  [31, 'HSF', '深海鱼油软胶囊', '1g*100粒', 89, '', '鱼油、明胶、甘油'],
  [32, 'OTC', '六味地黄丸', '200丸', 25.8, '肾阴亏损 腰膝酸软', '熟地黄、酒萸肉、山药'],
  [32, 'HERB', '黄芪', '250g', 38, '', '黄芪'],
  [32, 'FMH', '枸杞子', '250g', 42.8, '', '枸杞子'],
  [41, 'DEVICE', '电子血压计', '上臂式', 199, '', ''],
  [41, 'DEVICE', '血糖试纸', '50片', 75, '', ''],
]

const BRANDS = ['禾安', '青岚', '仁泽', '康沐']
/**
 * OTC and RX are absent on purpose of the lookup below, which falls back to the prefix for drugs.
 */
const APPROVALS: Record<string, string> = { HSF: '国食健注G', DEVICE: '浙械注准', HERB: '浙', FMH: '浙' }

export interface Medicine extends MedicineDetailRecord {
  id: number
  medicine_name: string
  sub_category_id: number
  /** What the first pharmacy asks. */
  list_price: number
}

/**
 * The index comes from `map` and counts from 0, so the id is one more. For `pressure`, index 17
 * gives id 18, the second brand (17 % 4 = 1) and a registration number ending in 20192466, which
 * is 20190000 + 18 * 137.
 */
function medicineOf([sub_category_id, type, name, spec, list_price, disease, made]: Row, index: number): Medicine {
  const id = index + 1
  const brand = BRANDS[index % BRANDS.length]
  // Only these two types get the leaflet fields. The remaining rows have no disease, and an
  // indication built from that would be an empty sentence.
  const isDrug = type === 'OTC' || type === 'RX'
  // Guesses the packaging from the spec. Specs ending in ml, those ending in a count such as 10,
  // 60 or 100 of 片, 粒 or 丸, and those starting with 250g get a bottle. `150ml` and `0.5g*60片`
  // match; `10ml*10支`, `200丸` and `5mg*28片` do not and get a box. The result decides both the
  // picture and the unit, so the two agree.
  const inBottle = /ml$|[16]0+[片粒丸]$|^250g/.test(spec)
  return {
    id,
    sub_category_id,
    type,
    spec,
    list_price,
    disease,
    ingredients: made,
    medicine_name: name,
    standard_name: name,
    product_name: brand,
    brand_name: brand,
    image: picture(inBottle ? 'bottle' : 'product', name),
    image_id: 9000 + id,
    unit: inBottle ? '瓶' : '盒',
    is_rx: type === 'RX',
    max_recipe: type === 'RX' ? 6 : 10,
    is_strict: id === MedicineId.strict,
    top_category: type === 'DEVICE' ? 'not_medicine' : 'medicine',
    category: subCategories.find((category) => category.id === sub_category_id)?.title,
    reg_code1: `${APPROVALS[type] ?? '国药准字H'}${20190000 + id * 137}`,
    standard_code: String(6901234500000 + id * 71),
    producer: `浙江${brand}制药有限公司`,
    ...(isDrug && {
      standard_applied: '《中国药典》2020年版',
      indication: `用于${disease.replaceAll(' ', '、')}。`,
      dosage: type === 'RX' ? '请遵医嘱，按处方剂量使用。' : '按包装所示剂量使用，或遵医嘱。',
      taboo: '对本品成份过敏者禁用。',
      warnings: '孕妇、哺乳期妇女及肝肾功能不全者应在医师指导下使用。请将本品放在儿童不能接触的地方。',
      interreaction: '与其他药物同时使用可能发生相互作用，详情请咨询医师或药师。',
    }),
    comments: id === MedicineId.cold || id === MedicineId.pressure ? buyerComments(id) : [],
  }
}

/**
 * Gives the same two comments for whichever product is asked, with ids made from the product id:
 * product 18 gets 180 and 181. The factor of ten leaves room for ten comments before they run into
 * the next product's.
 */
export function buyerComments(productId: number): BuyerComment[] {
  const rows = [
    ['138****2716', PharmacyId.live, 5, '下单第二天就到了，日期很新，药师还打电话讲了用法。'],
    ['159****0483', PharmacyId.order, 4, '给家里老人备的，包装完好，比楼下药店实惠。'],
  ] as const
  // The comments are 3 and 12 days old, newest first. The pharmacy name is looked up when the
  // comments are built and then kept as text, so a later renaming does not reach it.
  return rows.map(([phone, pharmacyId, rating, comment], index) => ({
    id: productId * 10 + index,
    phone,
    rating,
    comment,
    pharmacy_name: pharmacies().get(pharmacyId).name,
    comment_date: daysAgo(3 + index * 9),
  }))
}

/**
 * The builder runs over the whole list in order, which is what makes the ids match `MedicineId`.
 */
export const medicines = defineTable(() => ROWS.map(medicineOf))

/**
 * Climbs from the subcategory to its parent and returns the parent's title, or undefined if either
 * is unknown. Subcategory 14 leads to category 1. This is not the field `top_category`, which only
 * tells medicines from devices.
 */
export function topCategoryOf({ sub_category_id }: Medicine) {
  const parentId = subCategories.find((category) => category.id === sub_category_id)?.parent_id
  return categories.find((category) => category.id === parentId)?.title
}
