import { computed, reactive, ref } from 'vue'
import type { Verdict } from '@/api/types/workbench'
import { settings } from '@/common/settings'
import { useBusy } from '@/composables/useBusy'
import { toast } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { echoToVisitor, postAgentCard } from '../console/bridge'
import type { Seat } from '../console/useSeat'

const REVIEWS = {
  form: { chatPrefix: 'review_', titles: { approved: '健康信息表审核通过', rejected: '健康信息表审核不通过' } },
  archive: { chatPrefix: 'create_', titles: { approved: '建档审核通过', rejected: '建档审核不通过' } },
}
const TOASTS = { approved: '当前状态通过', rejected: '当前状态拒绝' }
const ECHOES = { approved: '通过', rejected: '拒绝' }

interface Review {
  kind: keyof typeof REVIEWS
  /** The loaded item waits for a decision. */
  isOpen: () => boolean
  send: (verdict: Verdict, id: string) => Promise<unknown>
  reload: () => unknown
}

/** Sends one decision on the chat's item, and reports it to the console and to the visitor. */
export function useDecision(seat: Seat, { kind, isOpen, send, reload }: Review) {
  const { id = '', phone = '' } = seat.field ?? {}
  const { titles, chatPrefix } = REVIEWS[kind]
  const busy = useBusy()
  const accepted = ref(false)
  const open = computed(() => isOpen() && !accepted.value)

  async function decide(verdict: Verdict) {
    await withLoading(async () => {
      await seat.signIn()
      await send(verdict, id)
    })
    accepted.value = true

    // The console would show both in the next customer's chat.
    if (seat.isChatOpen()) {
      toast(TOASTS[verdict])
      reload()
      postAgentCard({
        title: titles[verdict],
        sub_title: `客服: ${phone}`,
        picture: settings.agentCardPictures[kind][verdict],
      })
    }
    void echoToVisitor(chatPrefix + id, ECHOES[verdict])
  }

  return reactive({
    open,
    sending: computed(() => busy.active),
    decide: (verdict: Verdict) => open.value && busy.run(() => decide(verdict)),
  })
}
