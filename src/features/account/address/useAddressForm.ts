/*
 * Holds the values of one delivery address while it is edited, loads what it starts from, checks
 * it and saves it. The kind of `source` decides the course: an id loads that record and later
 * updates it, a function only supplies starting texts for a new address, and without either the
 * form starts blank. A save ends with the event that `useAddressList` listens for, so the list
 * loads again.
 */
import { computed, reactive } from 'vue'
import type { AddressRecord } from '@/api/types/address'
import type { Id } from '@/api/types/common'
import { apiRequest } from '@/common/request'
import { useResourceOnce } from '@/composables/useResource'
import { useSubmit } from '@/composables/useSubmit'
import { emit } from '@/platform/events'
import { FormValidator } from '@/utils/FormValidator'
import { asText, isTrue } from '@/utils/loose'
import { validationRules } from '@/utils/validationRules'

const rules = {
  name: [
    { required: true, message: '请输入名字' },
    { ...validationRules.minLength(2, '姓名'), message: '姓名至少2个字符' },
  ],
  phone: [{ required: true, message: '请输入手机号' }, validationRules.phone],
  region: [{ required: true, message: '请选择所在地区' }],
  address: [{ required: true, message: '请输入街道地址' }],
}

/** The form of the address with this id. Otherwise it adds a new one, which may start from the texts that `source` loads. */
export function useAddressForm(source?: Id | (() => Promise<AddressRecord | undefined>)) {
  // A loader function leaves `id` undefined, so the texts it brings are posted as a new address.
  const id = typeof source === 'function' ? undefined : source
  const form = reactive({ name: '', phone: '', region: '', address: '', is_default: false })
  const validator = new FormValidator(rules)

  const check = (field: keyof typeof rules) => validator.validateField(field, form[field])

  async function load(from: NonNullable<typeof source>) {
    const stored = typeof from === 'function' ? await from() : (await apiRequest('getAddressDetail', { id: from })).data
    if (!stored) return
    // Copies by name because `send` spreads the whole form into the request, and other properties
    // of the record must not travel along.
    for (const field of ['name', 'phone', 'region', 'address'] as const) form[field] = asText(stored[field])
    form.is_default = isTrue(stored.is_default)
    validator.initErrors()
  }

  async function send() {
    // The id "12" gives { id: 12, _method: 'PUT' }; an empty id counts as none and gives a POST.
    const target = id ? ({ id: Number(id), _method: 'PUT' } as const) : ({ _method: 'POST' } as const)
    await apiRequest('userAddress', { ...form, region: form.region.trim(), ...target })
    emit('updata')
  }

  const stored = useResourceOnce(async () => source && load(source), { immediate: Boolean(source) })
  const saving = useSubmit({
    source: stored,
    check: () => validator.validateForm(form).errorMsg,
    send,
    doneText: '保存成功',
  })

  return {
    form,
    errors: validator.errors,
    complete: computed(() => validator.isFormValid(form)),
    stored,
    saving,
    check,
  }
}
