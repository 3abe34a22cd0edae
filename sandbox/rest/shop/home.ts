/*
 * Serves the contents of the home page and links student ids to user accounts. Banners and icons
 * are fixed lists, while the waiting courses depend on a count that a control sets. bindUserWX has
 * to run for a student id before userWxLogin can sign in with it.
 */
import { asText } from '@/utils/loose'
import { refuse } from '../../core/answers'
import { ask, control } from '../../core/controls'
import { on } from '../../core/rest'
import { defineState } from '../../core/state'
import { picture } from '../../media/pictures'
import { motif, type Glyph } from '../../media/shopDrawings'
import { MallProductId } from '../../seed/shop/mallProducts'
import { students } from '../../seed/trainees/students'
import { signIn, userOf, type User } from '../../seed/account/users'

const BANNERS = [
  motif('BriefcaseMedical', 158, '换季常备药', '感冒咳嗽 · 肠胃不适早准备', '正品好药 送到家'),
  motif('Stethoscope', 208, '在线问医生', '复诊开方 · 执业药师审核', '足不出户 看医生'),
  motif('HeartPulse', 22, '慢病关怀季', '血压血糖 · 药师全程陪伴', '套餐购药 更省心'),
]

const ICONS: [title: string, Glyph, hue: number, url: string][] = [
  ['药品分类', 'Pill', 158, '/pages/category/index'],
  ['在线问诊', 'Stethoscope', 208, '/pages/index/consultation/index'],
  ['健康套餐', 'Gift', 24, '/pages/index/productList/packageList?id=1'],
  ['健康课程', 'GraduationCap', 256, '/pages/live/files/course/index'],
  ['搜索药品', 'Search', 190, '/pages/index/search/index'],
  ['养生好物', 'Leaf', 120, `/pages/index/civilianProductDetail/index?id=${MallProductId.tea}`],
  ['药品清单', 'ShoppingBasket', 356, '/pages/shopCart/index'],
  ['更多分类', 'LayoutGrid', 38, '/pages/index/moreCategory/index'],
]

on('getHomePage', () => [{ background_color: '#25A4FF' }])

on('getHomePageBanner', () => BANNERS.map((label, index) => ({ id: index + 1, image: picture('banner', label) })))

on('getHomePageKingkong', () =>
  ICONS.map(([title, glyph, hue, url], index) => ({
    id: index + 1,
    title,
    url,
    icon: picture('icon', motif(glyph, hue)),
  })),
)

const announced = defineState(() => ({ courses: 0 }))

export const announceCourses = control(
  'courses/announce-courses',
  'Tell signed-in users on the home page that courses are waiting',
  { count: ask('How many', 2) },
  ({ count }: { count: number }) => void (announced().courses = count),
)

// Only the number of entries is kept, so the rows are made up on request: a count of 2 gives the
// ids 1 and 2. The count starts at 0, which gives an empty list.
on('appStartList', () => Array.from({ length: announced().courses }, (_, index) => ({ id: index + 1 })))

/**
 * The keys are texts, so 7 and '7' lead to the same account.
 */
const studentAccounts = defineState(() => new Map<string, User>())

// A request without a signed-in viewer binds the 'newcomer' user instead.
on('bindUserWX', ({ params, viewer = userOf('newcomer') }) => {
  studentAccounts().set(asText(params.id), viewer)
  const student = students().find(params.id)
  // The student keeps the first user that was linked, while the map above takes the latest. Guests
  // get no user_id.
  if (student && !student.guest) student.user_id ??= viewer.id
})

on('userWxLogin', ({ params }) => signIn(studentAccounts().get(asText(params.student_id)) ?? refuse('学员尚未绑定')))
