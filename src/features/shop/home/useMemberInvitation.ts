import { reactive, ref } from 'vue'
import { tryRequest } from '@/common/request'
import { settings } from '@/common/settings'
import { usePageShow } from '@/composables/usePageShow'
import { storage } from '@/platform/storage'

/** A representative's invitation, left by a shared link. It is offered at every show until it has been sent. */
export function useMemberInvitation() {
  let invitation = storage.get('memberSharer')
  const desc = `${invitation?.sharer_name ?? ''}邀请您加入${settings.appName}`
  const shown = ref(false)

  async function accept() {
    const { member_table_id: id, sharer_id } = invitation ?? {}
    await (id ? tryRequest('bindMember', { id, sharer_id }) : tryRequest('bindMemberNoId', { sharer_id }))
    invitation = undefined
    shown.value = false
    storage.remove('memberSharer')
  }

  usePageShow(() => (shown.value = Boolean(invitation)))
  return reactive({ desc, shown, accept })
}
