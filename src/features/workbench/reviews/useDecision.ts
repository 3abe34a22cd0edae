import { computed, reactive, ref } from 'vue'
import type { Verdict } from '@/api/types/workbench'
import { settings } from '@/common/settings'
import { useBusy } from '@/composables/useBusy'
import { toast } from '@/platform/feedback'
import { echoToVisitor, postAgentCard } from '../console/bridge'
import type { Seat } from '../console/useSeat'

const REVIEWS = {
  form: { name: '健康信息表审核', chatPrefix: 'review_' },
  archive: { name: '建档审核', chatPrefix: 'create_' },
}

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
  const { name, chatPrefix } = REVIEWS[kind]
  const busy = useBusy()
  const accepted = ref(false)
  const open = computed(() => isOpen() && !accepted.value)

  async function decide(verdict: Verdict) {
    await send(verdict, id)
    accepted.value = true

    const word = verdict === 'approved' ? '通过' : '拒绝'
    toast(`当前状态${word}`)
    reload()
    postAgentCard({
      title: `${name}${verdict === 'approved' ? '通过' : '不通过'}`,
      sub_title: `客服: ${phone}`,
      picture: settings.agentCardPictures[kind][verdict],
    })
    void echoToVisitor(chatPrefix + id, word)
  }

  return reactive({
    open,
    sending: computed(() => busy.active),
    decide: (verdict: Verdict) => open.value && busy.run(() => decide(verdict)),
  })
}
