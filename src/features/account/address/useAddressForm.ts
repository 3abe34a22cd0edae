import { computed, reactive } from 'vue'
import type { Region } from '@/api/types/address'
import type { Id } from '@/api/types/common'
import { apiRequest, tryRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { emit } from '@/platform/events'
import { toast, toastSuccess } from '@/platform/feedback'
import { goBackOrHome } from '@/platform/navigation'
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

export const regionText = (regions: readonly Region[]) => regions.map(({ name }) => name).join(' ')

/** The form of the address with this id, or of a new one. */
export function useAddressForm(id?: Id) {
  const form = reactive({ name: '', phone: '', region: '', address: '', is_default: false })
  const validator = new FormValidator(rules)
  const saving = useBusy()

  const check = (field: keyof typeof rules) => validator.validateField(field, form[field])

  async function load(addressId: Id) {
    const stored = (await tryRequest('getAddressDetail', { id: addressId }))?.data
    if (!stored) return
    for (const field of ['name', 'phone', 'region', 'address'] as const) form[field] = asText(stored[field])
    form.is_default = isTrue(stored.is_default)
    validator.initErrors()
  }

  function setRegion(regions: readonly Region[]) {
    if (regions.length) form.region = regionText(regions)
    check('region')
  }

  async function save() {
    const { valid, errorMsg } = validator.validateForm(form)
    if (!valid) return toast(errorMsg)

    const target = id ? ({ id: Number(id), _method: 'PUT' } as const) : ({ _method: 'POST' } as const)
    await apiRequest('userAddress', { ...form, region: form.region.trim(), ...target })
    toastSuccess('保存成功', { mask: true })
    emit('updata')
    await goBackOrHome()
  }

  if (id) void load(id)

  return {
    form,
    errors: validator.errors,
    complete: computed(() => validator.isFormValid(form)),
    saving,
    check,
    setRegion,
    save: () => saving.run(save),
  }
}
