/*
 * Hands the members of a leaving sales account over to a successor in two stages. The first looks
 * both accounts up by phone number, makes sure the leaver still has members, and navigates on with
 * both accounts as parameters. The second lists the leaver's members, lets the user tick some and
 * sends their ids to the server. Both stages fetch members through the same helper, so the check
 * before navigating and the later list rest on the same request.
 */
import { reactive, ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { MemberRecord } from '@/api/types/member'
import type { ServiceAccount } from '@/api/types/sales'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useLeave } from '@/composables/useLeave'
import { useResource } from '@/composables/useResource'
import { useTicks } from '@/composables/useTicks'
import { SalesPath } from '@/features/sales/paths'
import { toast, toastError } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { withLoading } from '@/platform/withLoading'
import { hasCode, ignoreApiError } from '@/utils/failure'
import { asList, asRecord, asText, parseJson } from '@/utils/loose'

const NOT_BOUND = 400111

/** An account of a hand-over, which travels in the query as JSON text. */
export function readAccount(json?: string) {
  const { name, phone, phone_user_id } = asRecord(parseJson(json))
  const account = { name: asText(name), phone: asText(phone), phone_user_id: asText(phone_user_id) }
  // The phone decides whether there is an account, because the move names both sides by phone. A
  // missing name alone does not reject it.
  return account.phone ? account : undefined
}

export type HandOverAccount = NonNullable<ReturnType<typeof readAccount>>

async function fetchMembersOf({ phone_user_id }: Pick<ServiceAccount, 'phone_user_id'>) {
  return asList((await apiRequest('getMineVip', { customer_service_user_id: phone_user_id })).data)
}

/**
 * Leaves out an empty part, so a member with only a phone shows just that, and falls back to the
 * customer code when both are empty.
 */
export const memberLine = ({ name, phone, customer_code }: MemberRecord) =>
  [name, phone].filter(Boolean).join(' ') || asText(customer_code)

/** Finds the leaving account and its receiver by their phone numbers. */
export function useLeaverSearch(pharmacy_id?: Id) {
  const typed = reactive({ leaver: '', receiver: '' })
  const leaver = ref<ServiceAccount>()
  const page = useLeave()
  const busy = useBusy()

  // Wraps a step for a button: it runs under the busy guard with a loading sign. A failure is
  // toasted and then rethrown, so the caller still sees the rejection.
  const attempt = (step: () => Promise<unknown>) => () =>
    busy.run(() =>
      withLoading(step).catch((error: unknown) => {
        toastError('处理失败，请重试')
        throw error
      }),
    )

  async function findAccount(phone: string) {
    // Takes the first match only. A miss is toasted here, so callers merely have to stop.
    const [account] = asList((await apiRequest('getServiceList2', { phone: phone.trim(), pharmacy_id })).data)
    if (!account) toastError('未找到客服！')
    return account
  }

  async function search() {
    if (!typed.leaver.trim()) return toast('请填写客服手机号！')
    // A search without a match keeps the leaver found before.
    leaver.value = (await findAccount(typed.leaver)) ?? leaver.value
  }

  async function proceed() {
    const resign = leaver.value
    if (!typed.receiver.trim()) return toast('请填写接手人手机号！')
    const receiver = await findAccount(typed.receiver)
    if (!receiver || !resign) return
    if (!(await fetchMembersOf(resign)).length) return toast('您选择的客服没有客户！')
    // The fields are cleared only if the navigation succeeds; otherwise the typed numbers stay.
    await page.now(async () => (await toPath(SalesPath.handOver, { receiver, resign })) && startAfresh())
  }

  /** Whoever comes back from the hand-over looks for another leaver. */
  function startAfresh() {
    typed.leaver = typed.receiver = ''
    leaver.value = undefined
  }

  return { typed, leaver, search: attempt(search), proceed: attempt(proceed) }
}

/** Moves the ticked members of the leaving account to the receiver. */
export function useHandOver(leaver: HandOverAccount, receiver: HandOverAccount) {
  const members = useResource(async () => {
    const rows = await fetchMembersOf(leaver)
    // Also runs on the reload after a move, so handing over the last member ends with this
    // message.
    if (!rows.length) toast('该客户已全部交接')
    return rows
  })
  const ticks = useTicks(() => members.data ?? [])
  const asking = ref(false)
  const busy = useBusy()

  function ask() {
    if (ticks.chosen().length) asking.value = true
    else toast('请选择客户')
  }

  async function move() {
    const customer_id = ticks.chosen().map(({ id }) => id)
    const phones = { resignation_phone: leaver.phone, successor_phone: receiver.phone }
    // The not-bound code is excluded from the request's own messages because the catch below words
    // it itself.
    const request = () => apiRequest('customerConnect', { ...phones, customer_id, noMessageFor: [NOT_BOUND] })
    await withLoading(request).catch((error: unknown) =>
      hasCode(error, NOT_BOUND) ? toast('该客服未绑定') : ignoreApiError(error),
    )
    // A not-bound refusal gets here too, since the catch has turned it into a toast; the ticks go
    // and the list is fetched again.
    ticks.clear()
    await members.load()
  }

  return { members, ticks, asking, busy, ask, move: () => busy.run(move) }
}
