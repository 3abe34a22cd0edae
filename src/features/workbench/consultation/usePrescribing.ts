/*
 * Creates a prescription request from an archive's products, or finds the one already waiting, and
 * passes its id to the writer page. The id is kept twice: in memory, so that a second start in the
 * same visit goes straight to the writer, and in a stored draft that outlives the page. The draft
 * also holds the request's content, which decides whether the stored id still fits.
 */
import { computed, reactive } from 'vue'
import type { Id } from '@/api/types/common'
import type { QuoteLine } from '@/api/types/order'
import { tryRequest } from '@/common/request'
import { useAppEvent } from '@/composables/useAppEvent'
import { useBusy } from '@/composables/useBusy'
import { toast } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { asList, asNumber, asRecord } from '@/utils/loose'
import type { HealthRecord } from '../archive/useHealthRecord'
import { storedDraft } from '../console/drafts'
import type { Seat } from '../console/useSeat'

/**
 * Turns an archive's products into a prescription request, once a visit, and opens the writer for it. A request that still
 * waits from an earlier visit is taken up again: the doctor may have begun its sheet before the console closed the page.
 */
export function usePrescribing(seat: Seat, { archive, items, checkUnchanged }: HealthRecord) {
  const { id = '', uuid = '', table_id } = seat.field ?? {}
  const busy = useBusy()
  // The key joins seat, kind, archive and chat, such as "8001,request,5,u1", so another chat about
  // the same archive does not find this request.
  const made = storedDraft<{ recipeId: Id; request: string }>([seat.seatId, 'request', id, uuid].join())
  let recipeId: Id | undefined

  async function findWaiting(request: string) {
    const last = made.get()
    // Compares the serialized content, so a changed product, number or family member leads to a
    // new request.
    if (last?.request !== request) return undefined
    const answer = await tryRequest('getRecipe', { id: asNumber(last.recipeId), noMessage: true })
    return answer?.data?.status === 'pending' ? last.recipeId : undefined
  }

  async function createRequest() {
    await withLoading(checkUnchanged)
    const packed = asList(items.data).map(asRecord)
    const recipe = {
      family_member_id: archive.data?.family_member?.id,
      diagnosis: '',
      medicines: archive.data?.custom_quote_set
        ? (asList(archive.data.quotes) as QuoteLine[])
        : packed.map(({ quote_id, num }) => ({ quote_id: asNumber(quote_id), num: asNumber(num) })),
      ...(table_id && { customer_info_id: asNumber(table_id) }),
    }
    // Serialized from the same object that is sent; the order of its keys matters, because
    // `findWaiting` compares the strings.
    const request = JSON.stringify(recipe)
    recipeId = await withLoading(
      async () => (await findWaiting(request)) ?? (await tryRequest('createdRecipe', recipe))?.data?.id,
      '创建处方中...',
    )
    if (recipeId) made.set({ recipeId, request })
  }

  // Another visit: staff may have changed the archive since.
  useAppEvent('chatReopened', () =>
    busy.run(async () => {
      // The stored draft stays. If the reloaded archive gives the same content and the request is
      // still pending, the next start finds it again.
      recipeId = undefined
      await archive.load()
    }),
  )

  async function prescribe() {
    if (!recipeId) await whileHere(createRequest())
    if (!recipeId) return toast('创建处方失败，请重试')
    await toPath('/pages/prescription/writer', {
      exten: seat.seatId,
      customField: { recipe_id: String(recipeId), uuid },
      tabType: 'webchat',
      platform: 'pc',
    })
  }

  return reactive({ active: computed(() => busy.active), start: () => busy.run(prescribe) })
}
