import type { Id } from '@/api/types/common'
import type { MemberRecord } from '@/api/types/member'
import { settings } from '@/common/settings'
import { createSceneCode, fetchCodePicture, JUMPER_PAGE } from '@/features/sharing/share/sceneCodes'
import { useUserStore } from '@/store/user'
import { asText } from '@/utils/loose'

const ANY_REPRESENTATIVE = '客服'

/** The page that an invitation's code stands for. Without a member, whoever scans it becomes a new one. */
export function invitationPath(ownId: Id | undefined, member?: MemberRecord) {
  // The jumper splits the query and decodes nothing, so a name must hold none of the separators.
  const name = asText(member?.sharer_name).replace(/[&=?#]/g, '') || ANY_REPRESENTATIVE
  const sharer = asText(member?.sharer_id || ownId)
  return `pages/login/index?sharer_id=${sharer}&sharer_name=${name}&member_table_id=${member?.id ?? ''}&mode=1`
}

/** The code's picture, and the card that carries the same invitation. */
export async function createInvitation(member?: MemberRecord) {
  const scene = await createSceneCode(invitationPath(useUserStore().userInfo?.phone_user_id, member))
  const picture = scene && (await fetchCodePicture(scene))
  if (!picture) return undefined
  const imageUrl = `${settings.restBase}/cms/assets/${settings.sales.invitationPicture}.jpg`
  const card = { title: '会员邀请', path: `/${JUMPER_PAGE}?scene=${scene}`, imageUrl }
  return { picture, card }
}
