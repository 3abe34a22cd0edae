/*
 * Loads one after-sale record as a page detail and offers two actions on it: cancelling the claim,
 * and reporting the parcel that carries the goods back. Both actions take the shared detail as an
 * argument, send its id with their request and load it again after success, so the page shows the
 * new status. Each has its own popup flag and its own action state.
 */
import { reactive, ref } from 'vue'
import type { ExpressCompany } from '@/api/types/afterSale'
import { apiRequest, takeOwnStep, takeStep } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { toast, toastSuccess } from '@/platform/feedback'
import { asList, firstText } from '@/utils/loose'
import { recordOf } from '../answers'
import { useAction } from '../useAction'
import { hasBecome, useDetail, type Detail } from '../useDetail'
import { toMallAfterSaleView, type MallAfterSaleView } from './view'

type AfterSale = Detail<MallAfterSaleView>

export function useAfterSale(id: string) {
  const afterSale = useDetail({
    id: () => id,
    missingIdText: '售后单信息异常',
    fetch: async (aid) => toMallAfterSaleView(recordOf(await apiRequest('getAfterSaleDetail', { aid }))),
    onFailure: () => toast('获取售后详情失败'),
  })
  afterSale.open()
  return afterSale
}

export function useAfterSaleCancelling(afterSale: AfterSale) {
  const action = useAction('取消失败')
  const visible = ref(false)

  async function cancel() {
    // The predicate names the status that shows the cancellation took effect. If this step throws,
    // nothing below runs: the popup stays open and no success is announced.
    await takeStep(
      'cancelMallAfterSale',
      { aid: afterSale.id() },
      hasBecome(afterSale, ({ status }) => status === 'canceled'),
    )
    visible.value = false
    toastSuccess('取消成功')
    await afterSale.load()
  }

  return reactive({ action, visible, submit: () => action.run(cancel) })
}

export function useReturnShipment(afterSale: AfterSale) {
  const action = useAction('提交失败')
  const visible = ref(false)
  const parcel = reactive({ company: undefined as ExpressCompany | undefined, number: '' })
  const choosingCompany = ref(false)
  // Not loaded until the form is first opened. Rows without a name are dropped because the request
  // identifies the company by its name, not by its id.
  const companies = useResource(
    async () =>
      asList((await apiRequest('getExpressCompany')).data)
        .map(({ id, name }) => ({ id, name: firstText(name) }))
        .filter(({ name }) => name),
    { immediate: false, onFailure: () => toast('获取物流公司失败') },
  )

  // Each opening begins with an empty parcel, but a company list that is already there is kept.
  // While there is none, opening the form asks for it again.
  function start() {
    Object.assign(parcel, { company: undefined, number: '' })
    visible.value = true
    if (!companies.data) void companies.load()
  }

  async function send() {
    // A number of spaces alone counts as missing. Either refusal returns before the request, so
    // the popup stays open with the input intact.
    const express_number = parcel.number.trim()
    if (!parcel.company) return toast('请输入物流公司')
    if (!express_number) return toast('请输入物流单号')
    await takeOwnStep(
      'shipReturnMallAfterSale',
      { aid: afterSale.id(), express_company: parcel.company.name, express_number },
      hasBecome(afterSale, ({ status }) => status === 'return_received'),
    )
    visible.value = false
    toastSuccess('提交成功')
    await afterSale.load()
  }

  const submit = () => action.run(send)
  return reactive({ action, visible, parcel, companies, choosingCompany, start, submit })
}
