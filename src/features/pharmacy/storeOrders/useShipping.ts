import { reactive, ref, watch } from 'vue'
import type { ShipRequest } from '@/api/types/backOffice'
import type { MedicineOrderRecord } from '@/api/types/order'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { apiRequest, takeOwnStep } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { useSubmit } from '@/composables/useSubmit'
import { hasLeftPharmacy } from '@/features/orders/medicineOrders/codes'
import { confirm, toast, toastSuccess } from '@/platform/feedback'
import { whileHere } from '@/platform/whileHere'
import { sleep } from '@/utils/async'
import { asList } from '@/utils/loose'
import type { LookAtOrder } from './confirmations'
import { parcelsOf, weightVolumes, type Parcel } from './shipping'

const TOAST_MS = 1000
const ASK_FOR_METHOD = { title: '提示', content: '请选择发货方式', cancelText: '手动填写', confirmText: '一键发货' }

export function useShipping(
  id: string,
  order: () => MedicineOrderRecord | undefined,
  look: LookAtOrder,
  onShipped: () => Promise<void>,
) {
  /** The method whose dialog is open. */
  const method = ref<ShipRequest['method']>()
  const form = reactive({ express_number: '', express_company: '' })
  const parcels = ref<Parcel[]>([])

  const companies = useResource(async () => asList((await apiRequest('getExpress_company')).data), {
    onFailure: () => toast('获取快递公司信息失败!请稍后重试！'),
  })
  // Any other change of the order leaves open what staff are filling in.
  watch(
    () => order()?.status,
    () => {
      parcels.value = parcelsOf(asList(order()?.items))
      method.value = undefined
    },
  )

  async function start() {
    // A notice may have led to another pharmacy's order.
    const pharmacy_id = order()?.pharmacy_id || order()?.pharmacy?.id || getCurrentPharmacyId()
    const { data } = await whileHere(apiRequest('getPharmacySet', { pharmacy_id }))
    method.value = data?.has_sf_express && (await confirm(ASK_FOR_METHOD)) ? 'sf' : 'manual'
    if (companies.failed) void companies.load()
  }

  /** A colleague's parcel is not this one, whose number would be lost without a word. */
  async function isShipped(by: ShipRequest['method']) {
    const found = await look()
    const number = found?.express_number
    return Boolean(found && hasLeftPharmacy(found) && (by === 'sf' || !number || number === form.express_number))
  }

  const submit = useSubmit({
    check: (by: ShipRequest['method']) =>
      by === 'sf' && weightVolumes(parcels.value).some(({ weight }) => weight <= 0) && '请填写重量',
    async send(by) {
      const weight_volumes = by === 'sf' ? weightVolumes(parcels.value) : []
      await takeOwnStep('editStoreOrderState', { id, ...form, method: by, weight_volumes }, () => isShipped(by))
      toastSuccess('操作成功', { duration: 1100 })
      if (by === 'manual') method.value = undefined
      // A page timer would end when the user goes back, and the list behind would never hear of the shipment.
      await sleep(TOAST_MS)
      await onShipped()
      method.value = undefined
    },
    leave: false,
  })

  return reactive({ method, form, parcels, companies, start, submit })
}
