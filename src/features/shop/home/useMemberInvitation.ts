import { reactive, ref } from 'vue'
import { tryRequest } from '@/common/request'
import { settings } from '@/common/settings'
import { isSignedIn } from '@/common/signIn'
import { usePageShow } from '@/composables/usePageShow'
import { storage } from '@/platform/storage'

/** A representative's invitation, left by a shared link. It is offered to a signed-in customer until she answers. */
export function useMemberInvitation() {
  let invitation = storage.get('memberSharer')
  const desc = `${invitation?.sharer_name ?? ''}邀请您加入${settings.appName}`
  const shown = ref(false)

  async function accept() {
    const { member_table_id: id, sharer_id } = invitation ?? {}
    await (id ? tryRequest('bindMember', { id, sharer_id }) : tryRequest('bindMemberNoId', { sharer_id }))
    forget()
  }

  function forget() {
    invitation = undefined
    shown.value = false
    storage.remove('memberSharer')
  }

  usePageShow(() => (shown.value = Boolean(invitation) && isSignedIn()))
  return reactive({ desc, shown, accept, decline: forget })
}
