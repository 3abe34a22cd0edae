/*
 * Lets a page edit one family member: it loads the record into a reactive form and the sign data,
 * and sends both back in a single request. `load` and `save` work on the same form, so whatever
 * was loaded decides whether saving updates or creates. After a save, other pages are told by
 * events before this one is left.
 */
import { reactive, ref, watch } from 'vue'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useLatest } from '@/composables/useLatest'
import { useResource } from '@/composables/useResource'
import { useSignData } from '@/features/health/questions/useSignData'
import { emit } from '@/platform/events'
import { toast, toastSuccess } from '@/platform/feedback'
import { goBackOrHome } from '@/platform/navigation'
import { createLogger } from '@/utils/logger'
import { asNumber } from '@/utils/loose'
import { fixedByIdCard, formOf, formProblem } from './memberForm'
import { MemberMode } from './members'

const log = createLogger('editMember')

export function useMemberEditor({ id = '', mode, user_id }: { id?: string; mode?: string; user_id?: string }) {
  const form = reactive(formOf())
  /** The name and ID number of a verified person cannot change. */
  const locked = ref(false)
  const signData = useSignData(() => form.sex)
  const saving = useBusy()
  const latest = useLatest()
  let saved = false

  // The sex is watched as well, so that a choice contradicting the ID number is overwritten at
  // once. While the number is malformed, an empty object is merged and the user's own entries
  // stay.
  watch([() => form.id_card, () => form.sex], () => Object.assign(form, fixedByIdCard(form.id_card)))

  async function load() {
    const entry = asNumber(mode) === MemberMode.manage ? 'medicationPersonnelDetail' : 'getFamilyMember'
    const { data } = await apiRequest(entry, { id })
    if (!data) return log.warn('获取详情失败: 响应数据为空')
    // Decided by the stored record, not by the form, so typing a first ID number does not lock the
    // field halfway.
    locked.value = Boolean(data.id_card)
    signData.adopt(data.health_json)
    Object.assign(form, formOf(data))
  }

  async function save() {
    // Stops another save once one has succeeded, for example while the page is closing. The flag
    // is set after the request resolves, so a failed one can be tried again.
    if (saved) return
    const problem = formProblem(form)
    if (problem) return toast(problem)
    if (!signData.check()) return toast('请填写完整信息')

    // Begun before the request, because the user may leave while it runs; going back after that
    // would close a different page.
    const isStillOpen = latest.begin()
    await apiRequest('putFamilyMember', {
      ...form,
      age: form.age && asNumber(form.age),
      health_json: signData.toJson(),
      ...(user_id && { user_id }),
      _method: form.id ? 'PUT' : 'POST',
    })
    saved = true
    toastSuccess('保存成功')
    emit('updatePage')
    emit('updateInfo')
    if (isStillOpen()) await goBackOrHome()
  }

  // An `id` that is empty or "0" stands for a new member, so nothing is loaded and the form keeps
  // its defaults.
  const stored = useResource(load, { immediate: id !== '' && id !== '0' })
  return { form, locked, signData, stored, saving, save: () => saving.run(save) }
}
