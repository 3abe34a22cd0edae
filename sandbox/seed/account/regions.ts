/*
 * Turns a text table into a list of regions once, when the module loads, and finds the children of
 * a region by computing every code's parent. No parent is stored, so the codes must keep their
 * digit structure.
 */
import type { Region } from '@/api/types/address'

// A code's first two digits name its province, and its first four its city.
const TABLE = `
  110000 北京市 110100 北京市 110101 东城区 110102 西城区 110105 朝阳区 110106 丰台区 110108 海淀区
  310000 上海市 310100 上海市 310101 黄浦区 310104 徐汇区 310106 静安区 310112 闵行区 310115 浦东新区
  320000 江苏省 320100 南京市 320102 玄武区 320104 秦淮区 320106 鼓楼区
                320500 苏州市 320505 虎丘区 320508 姑苏区 320583 昆山市
  330000 浙江省 330100 杭州市 330102 上城区 330105 拱墅区 330106 西湖区 330108 滨江区 330109 萧山区 330110 余杭区
                330200 宁波市 330203 海曙区 330212 鄞州区 330282 慈溪市
                330600 绍兴市 330602 越城区 330603 柯桥区 330681 诸暨市
  340000 安徽省 340100 合肥市 340103 庐阳区 340104 蜀山区 340111 包河区
  370000 山东省 370100 济南市 370102 历下区 370103 市中区
                370200 青岛市 370202 市南区 370212 崂山区
  420000 湖北省 420100 武汉市 420102 江岸区 420106 武昌区 420111 洪山区
  440000 广东省 440100 广州市 440104 越秀区 440105 海珠区 440106 天河区
                440300 深圳市 440304 福田区 440305 南山区 440306 宝安区
  510000 四川省 510100 成都市 510104 锦江区 510105 青羊区 510107 武侯区
  650000 新疆维吾尔自治区 650100 乌鲁木齐市 650102 天山区 650103 沙依巴克区`

/**
 * Pairs are matched wherever they stand, so the line breaks and indents are free, but a name
 * cannot contain a space.
 */
const regions = [...TABLE.matchAll(/(\d+) (\S+)/g)].map(([, code = '', name = '']) => ({
  id: Number(code),
  code,
  name,
}))

/**
 * District 330108 gives 330100, city 330100 gives 330000, and province 330000 gives the empty
 * text.
 */
function parentOf(code: string) {
  // Has to come first: 330000 also ends in 00, and the next line would make it its own parent.
  if (code.endsWith('0000')) return ''
  return code.slice(0, code.endsWith('00') ? 2 : 4).padEnd(6, '0')
}

/** The provinces for "", else the cities or districts of that code. */
export const regionsIn = (parent: string): Region[] => regions.filter(({ code }) => parentOf(code) === parent)
