import { computed, reactive, ref, shallowRef } from 'vue'
import { apiRequest } from '@/common/request'
import { settings } from '@/common/settings'
import { isSignedIn } from '@/common/signIn'
import { useBusy } from '@/composables/useBusy'
import { usePageShow } from '@/composables/usePageShow'
import { storage } from '@/platform/storage'
import { hasCode, isRefusal } from '@/utils/failure'

/** The server first wants a phone number or a WeChat, for which the request function asks. */
const WANTS_BINDING = [40004, 40005]

/** Anything else than a refusal of the invitation itself leaves it open. */
const isDeclined = (error: unknown) => isRefusal(error) && !WANTS_BINDING.some((code) => hasCode(error, code))

/** A representative's invitation, left by a shared link. It is offered to a signed-in customer until she answers. */
export function useMemberInvitation() {
  const invitation = shallowRef(storage.get('memberSharer'))
  const desc = computed(() => `${invitation.value?.sharer_name ?? ''}邀请您加入${settings.appName}`)
  const shown = ref(false)
  const busy = useBusy()

  async function accept() {
    const { member_table_id: id, sharer_id } = invitation.value ?? {}
    try {
      await (id ? apiRequest('bindMember', { id, sharer_id }) : apiRequest('bindMemberNoId', { sharer_id }))
    } catch (error) {
      if (!isDeclined(error)) throw error
    }
    forget()
  }

  function forget() {
    shown.value = false
    storage.remove('memberSharer')
  }

  // The link may be followed, and the customer may sign in, while this page is open underneath.
  usePageShow(() => {
    invitation.value = storage.get('memberSharer')
    shown.value = Boolean(invitation.value) && isSignedIn()
  })
  return reactive({ desc, shown, accept: () => busy.run(accept), decline: forget })
}
