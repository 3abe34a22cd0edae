import { reactive, ref } from 'vue'
import { apiRequest } from '@/common/request'
import { settings } from '@/common/settings'
import { isSignedIn } from '@/common/signIn'
import { useBusy } from '@/composables/useBusy'
import { usePageShow } from '@/composables/usePageShow'
import { storage } from '@/platform/storage'
import { ApiError } from '@/utils/failure'

/** A representative's invitation, left by a shared link. It is offered to a signed-in customer until she answers. */
export function useMemberInvitation() {
  let invitation = storage.get('memberSharer')
  const desc = `${invitation?.sharer_name ?? ''}邀请您加入${settings.appName}`
  const shown = ref(false)
  const busy = useBusy()

  async function accept() {
    const { member_table_id: id, sharer_id } = invitation ?? {}
    try {
      await (id ? apiRequest('bindMember', { id, sharer_id }) : apiRequest('bindMemberNoId', { sharer_id }))
    } catch (error) {
      // It may not have reached the server, so it is offered again.
      if (!(error instanceof ApiError) || error.unanswered) throw error
    }
    forget()
  }

  function forget() {
    invitation = undefined
    shown.value = false
    storage.remove('memberSharer')
  }

  usePageShow(() => (shown.value = Boolean(invitation) && isSignedIn()))
  return reactive({ desc, shown, accept: () => busy.run(accept), decline: forget })
}
