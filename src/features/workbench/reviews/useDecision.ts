import { computed, reactive, ref, shallowRef, watch } from 'vue'
import type { Id } from '@/api/types/common'
import type { Verdict } from '@/api/types/workbench'
import { settings } from '@/common/settings'
import { useAppEvent } from '@/composables/useAppEvent'
import { useBusy } from '@/composables/useBusy'
import { cardPicture } from '@/features/messaging/webChat/cards'
import { toast } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { echoToVisitor, postAgentCard } from '../console/bridge'
import { storedDraft } from '../console/drafts'
import type { Seat } from '../console/useSeat'

const REVIEWS = {
  form: {
    name: '健康信息表',
    chatPrefix: 'review_',
    titles: { approved: '健康信息表审核通过', rejected: '健康信息表审核不通过' },
  },
  archive: { name: '建档', chatPrefix: 'create_', titles: { approved: '建档审核通过', rejected: '建档审核不通过' } },
}
const TOASTS = { approved: '当前状态通过', rejected: '当前状态拒绝' }
const ECHOES = { approved: '通过', rejected: '拒绝' }

interface Review<Item> {
  kind: keyof typeof REVIEWS
  record: { data: Item | undefined; load: () => unknown }
  /** The item waits for a decision. */
  isOpen: (item?: Item) => boolean
  /** What is stored with the item in place of the doctor's words. */
  storedWords: (item?: Item) => string | undefined
  /** Whom the words are for, if staff can give the item to another person. */
  personOf?: (item?: Item) => Id | undefined
  send: (verdict: Verdict, id: string, words: string) => Promise<unknown>
}

/** The doctor's words and one decision on the chat's item, which is reported to the console and to the visitor. */
export function useDecision<Item>(seat: Seat, { kind, record, isOpen, storedWords, personOf, send }: Review<Item>) {
  const { id = '', phone = '' } = seat.field ?? {}
  const { name, titles, chatPrefix } = REVIEWS[kind]
  const busy = useBusy()
  /** The item as it was decided. Staff may change a rejected one and ask again: it then has to be loaded anew. */
  const decided = shallowRef<Item>()
  const open = computed(() => isOpen(record.data) && record.data !== decided.value)

  const words = ref('')
  const draft = () => storedDraft<string>([seat.seatId, kind, id, personOf?.(record.data)].join())
  watch(
    () => record.data,
    (item) => (words.value = (isOpen(item) ? draft().get() : undefined) ?? storedWords(item) ?? ''),
  )
  watch(words, (written) => {
    if (!open.value) return
    if (written === (storedWords(record.data) ?? '')) draft().remove()
    else draft().set(written)
  })
  useAppEvent('chatReopened', () => busy.run(async () => record.load()))

  async function decide(verdict: Verdict) {
    await withLoading(async () => {
      await seat.signIn()
      await send(verdict, id, words.value)
    })
    decided.value = record.data
    draft().remove()

    // The console would show both in the next customer's chat.
    if (seat.isChatOpen()) {
      toast(TOASTS[verdict])
      record.load()
      postAgentCard({
        title: titles[verdict],
        sub_title: `客服: ${phone}`,
        img: cardPicture(settings.agentCardPictures[kind][verdict]),
      })
    }
    void echoToVisitor(chatPrefix + id, ECHOES[verdict])
    return true
  }

  return reactive({
    words,
    open,
    async decide(verdict: Verdict) {
      if (open.value && !(await busy.run(() => decide(verdict)))) seat.tellUnsent(`${name}${id}的审核`)
    },
  })
}
