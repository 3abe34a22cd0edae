import { computed, reactive } from 'vue'
import { usePagePharmacy } from '@/composables/usePagePharmacy'
import { useCoursePicker } from '@/features/courses/cards/useCoursePicker'
import { sendBroadcast, unionIdsOf } from '@/features/messaging/massMessages/sendBroadcast'
import { actionsFor, type ActionKind, type ChatAction } from '@/features/messaging/chat/actions'
import { useDraft } from '@/features/messaging/chat/draft'
import { createSending, type Outlet } from '@/features/messaging/chat/sending'
import { createTimeline } from '@/features/messaging/chat/timeline'
import { useChatScroll } from '@/features/messaging/chat/useChatScroll'
import { toast } from '@/platform/feedback'
import { unsentLines } from '@/store/unsentLines'
import { useUserStore } from '@/store/user'
import { hasAnyRole } from '@/utils/roles'
import { storedRecipients, takeLabelIds } from './recipients'

/** A chat that only sends, and shows nothing but what was sent from it. */
export function useGroupSend(labelIds?: string) {
  const user = useUserStore()
  const pharmacy = usePagePharmacy()
  const recipients = storedRecipients()
  const audience = { union_ids: unionIdsOf(recipients), label_ids: takeLabelIds(labelIds) }
  // A message that was refused must not be lost with the page, nor stand under the names of others.
  const unsent = unsentLines(`mass-message:${[...audience.union_ids].sort().join()}`)

  const outlet: Outlet = {
    avatar: () => user.userInfo?.head_img_url ?? '',
    hasReceiver: audience.union_ids.length > 0,
    noReceiverText: '未选择学员或学员缺少 union_id',
    pictureFolder: 'broadcast',
    toastsFailedText: true,
    async send(message) {
      const isSent = await sendBroadcast(audience, message, pharmacy.id)
      // Staff who find the same text here as failed would send it once more.
      if (isSent) unsent.value = unsent.value.filter((line) => !line.failed || line.content !== message.content)
      return isSent
    },
  }
  const timeline = createTimeline(unsent)
  const { sendText, sendPicture, sendCard } = createSending(outlet, timeline)

  const tasks: Partial<Record<ActionKind, () => unknown>> = {
    album: () => sendPicture('album'),
    camera: () => sendPicture('camera'),
    class: useCoursePicker(sendCard),
  }
  const actions = computed(() =>
    actionsFor(hasAnyRole(user.userRoles, ['manager', 'customer_service'])).filter(({ kind }) => tasks[kind]),
  )

  if (!recipients.length) toast('未选择学员，请返回选择')

  return reactive({
    recipients,
    scroll: useChatScroll(timeline.lines),
    actions,
    runAction: ({ kind }: ChatAction) => tasks[kind]?.(),
    /** Outlives the page, since staff may go back to choose one more trainee. */
    draft: useDraft('mass-message'),
    sendText,
  })
}
