/*
 * Holds the form with which a sub-account is added or edited. The presence of an id decides both
 * the loading and the request: with one, the stored values fill the form and are edited; without
 * one, the form starts from its defaults and a new account is added. The submit helper ties
 * together the stored resource, the check and the sending.
 */
import { reactive } from 'vue'
import type { Id } from '@/api/types/common'
import type { ServiceAccount } from '@/api/types/sales'
import { apiRequest } from '@/common/request'
import { useResourceOnce } from '@/composables/useResource'
import { useSubmit } from '@/composables/useSubmit'
import { emit } from '@/platform/events'
import { confirm, toast, toastError } from '@/platform/feedback'
import { hasCode, ignoreApiError, onRefusal } from '@/utils/failure'
import { asNumber, asText } from '@/utils/loose'
import { validationRules } from '@/utils/validationRules'

const NEW_COMMISSION_RATIO = 30
const PHONE_TAKEN = 400111

/** The form of the sub-account with this id, or of a new one. */
export function useSubAccountForm({ id, pharmacy_id }: { id?: Id; pharmacy_id?: Id }) {
  const form = reactive({ name: '', phone: '', commission_ratio: NEW_COMMISSION_RATIO })

  async function load(accountId: Id) {
    const { data } = await apiRequest('getServiceInfo', { id: accountId, pharmacy_id })
    const { name, phone, commission_ratio } = data ?? {}
    // Writes into the existing reactive object, so whatever is bound to the form stays bound.
    Object.assign(form, { name: asText(name), phone: asText(phone), commission_ratio: asNumber(commission_ratio) })
    return data
  }

  // Gives the message to show, or false when the form may be sent.
  function check() {
    if (!form.name.trim() || !form.phone) return '请填写完整'
    return !validationRules.phone.validate(form.phone) && '请输入正确手机号格式'
  }

  async function send() {
    // Returning false, here on a declined confirmation and below on a failure, marks the form as
    // not sent.
    if (!(await confirm({ content: `确认${id ? '修改' : '添加'} ${form.name}？` }))) return false
    const body = { ...form, pharmacy_id, noMessageFor: [PHONE_TAKEN] }
    try {
      const request = id ? apiRequest('editService', { id, ...body }) : apiRequest('addService', body)
      await request.catch(onRefusal(() => emit('update')))
    } catch (error) {
      ignoreApiError(error)
      toastError(hasCode(error, PHONE_TAKEN) ? '手机号已被绑定' : '操作失败', { duration: 2200 })
      return false
    }
    emit('update')
  }

  // A new account needs no request and resolves to an empty object.
  const stored = useResourceOnce<Partial<ServiceAccount>>(async () => (id ? load(id) : {}), {
    onFailure: () => toast('获取信息失败'),
  })
  return { form, stored, saving: useSubmit({ source: stored, check, send }) }
}
