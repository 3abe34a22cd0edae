/** The `user_id` of a buyer who has no demo account. */
export const NO_ACCOUNT = 0

const NAMES = ['张桂兰', '刘志强', '吴美玲', '郑国华', '何春梅', '马建平', '罗玉珍']
const STREETS = ['古墩路 58 号 3 幢 402 室', '天目山路 217 号 1 单元 601 室', '学院路 96 号 5 幢 203 室']

export const buyerAt = (index: number) => ({
  name: NAMES[index % NAMES.length] ?? '',
  phone: String(13700001001 + (index % NAMES.length)),
  region: '浙江省杭州市西湖区',
  address: STREETS[index % STREETS.length] ?? '',
})
