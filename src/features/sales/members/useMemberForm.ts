/*
 * Keeps the member form and the receiver's address side by side, since the two are usually the
 * same person. Typing goes through enter and pasted text through takeRecognised; both copy values
 * across without overwriting what was entered separately. Saving runs check, then send, which adds
 * or edits depending on the id and tells the open lists.
 */
import { reactive, ref } from 'vue'
import type { DeliveryAddress } from '@/api/types/address'
import type { Id } from '@/api/types/common'
import { apiRequest } from '@/common/request'
import { useResourceOnce } from '@/composables/useResource'
import { useSubmit } from '@/composables/useSubmit'
import { deliveryAddressOf, trimmedAddress } from '@/features/account/address/deliveryAddress'
import { emit } from '@/platform/events'
import { onRefusal } from '@/utils/failure'
import { FormValidator } from '@/utils/FormValidator'
import { asText, type LooseRecord } from '@/utils/loose'
import { assignExisting } from '@/utils/object'
import { validationRules } from '@/utils/validationRules'

const rules = {
  name: [{ required: true, message: '请输入姓名' }],
  phone: [{ required: true, message: '请输入手机号' }, validationRules.phone],
}

/** The form of the member with this id, or of a new one. */
export function useMemberForm(id: Id = '') {
  const form = reactive({ name: '', phone: '', id_card: '' })
  const address = ref(deliveryAddressOf())
  const validator = new FormValidator(rules)

  const stored = useResourceOnce(async () => {
    // A new member needs no request; the bare object leaves the form blank.
    const member = id ? (await apiRequest('getMemberDetail', { id })).data : { id }
    assignExisting(form, member)
    address.value = deliveryAddressOf(member?.address)
    return member
  })

  /** The member is usually the receiver too, who follows until they have a text of their own. */
  function enter(field: 'name' | 'phone', text: string) {
    // Must run before the form changes, as it compares with the old text. While both names are 李,
    // typing 李秀 changes both; a receiver called 王 stays.
    if (['', form[field]].includes(address.value[field])) address.value[field] = text
    form[field] = text
  }

  // What the last paste put into each form field, to tell it from typed text.
  const pasted: Partial<typeof form> = {}

  /** A pasted text tells of the receiver, and of the member only what is blank or came by an earlier paste. */
  function takeRecognised(fields: Partial<DeliveryAddress>, answer: LooseRecord) {
    const found = { name: fields.name, phone: fields.phone, id_card: asText(answer.id_card) }
    // If a paste filled in 李 and nobody edited it, the next paste may replace it; a name typed by
    // hand stays.
    for (const field of ['name', 'phone', 'id_card'] as const)
      if (found[field] && (!form[field] || form[field] === pasted[field])) form[field] = pasted[field] = found[field]
    Object.assign(address.value, fields)
  }

  function check() {
    if (!form.name.trim()) return '请填写姓名'
    // Here the address is compulsory, unlike in the table builder, where it may be left blank.
    if (Object.values(address.value).some((text) => !text.trim())) return '请填写完整收货地址'
    if (!validationRules.phone.validate(address.value.phone)) return '请填写正确手机号'
    // Comes last, so the validator's field errors appear only once the checks above have passed.
    return validator.validateForm(form).errorMsg
  }

  async function send() {
    const body = { id, ...form, address: trimmedAddress(address.value) }
    // An edit names its member so that a list can update one row; a new member has no row yet, so
    // lists refresh.
    const announce = () => (id ? emit('modifyMember', id, 'updateOrder') : emit('updateList'))
    await apiRequest(id ? 'editMemberDetail' : 'addMember', body).catch(onRefusal(announce))
    announce()
  }

  const saving = useSubmit({ source: stored, check, send, doneText: '操作成功', leaveAfterMs: 1000 })
  return { form, address, errors: validator.errors, stored, saving, enter, takeRecognised }
}
