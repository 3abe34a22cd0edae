import { copyOrderAppLink } from '@/features/sharing/miniProgram/orderApp'
import { chooseAction } from '@/platform/feedback'
import { withQuery } from '@/utils/url'

const APPLICATION_PAGE = 'pages/mine/subPackages/inviteOpenStore/index'

const STORE_TYPES = new Map([
  ['直营', 'directly_operated'],
  ['加盟', 'franchise'],
  ['联营', 'joint_operation'],
  ['店中店', 'store-in-store'],
])

const copyInviteLink = (page: string, label: string) => copyOrderAppLink(page, `${label}已复制`)

export const inviteInstitution = () => copyInviteLink(withQuery(APPLICATION_PAGE, { type: 'institution' }), '机构入驻')

export async function inviteStore() {
  const choice = await chooseAction([...STORE_TYPES.keys()], { title: '请选择门店类型' })
  if (!choice) return
  await copyInviteLink(withQuery(APPLICATION_PAGE, { type: 'store', mallType: STORE_TYPES.get(choice) }), '门店入驻')
}
