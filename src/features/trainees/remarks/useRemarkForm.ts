import { computed, reactive, ref } from 'vue'
import { apiRequest } from '@/common/request'
import { usePageReturn } from '@/composables/usePageShow'
import { useResource } from '@/composables/useResource'
import { useSubmit } from '@/composables/useSubmit'
import { toast } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { asList, asText } from '@/utils/loose'
import { validationRules } from '@/utils/validationRules'
import { TraineePath } from '../paths'
import { useTagChoice } from './useTagChoice'

export function checkPhones(phones: readonly string[]) {
  if (phones.includes('')) return '电话号码不能为空'
  return !phones.every(validationRules.phone.validate) && '请输入正确的手机号码'
}

let rowsMade = 0
const phoneRow = (text = '') => ({ key: ++rowsMade, text })

/** What staff note about a trainee: the remark, contact phones and tags. Nothing is saved before `finish`. */
export function useRemarkForm(id = '') {
  const remark = ref('')
  const phoneRows = ref<ReturnType<typeof phoneRow>[]>([])
  const phones = computed(() => phoneRows.value.map(({ text }) => text))
  const record = useResource(async () => (id ? (await apiRequest('getStudentDetail', { id })).data : null), {
    immediate: false,
  })
  const tags = useTagChoice(() => asList(record.data?.labels))
  let isFilled = false
  let tagsMayBeGone = false

  /** An empty form has something to save if the record holds something. */
  const canFinish = computed(() => {
    const { name, phones: storedPhones, labels } = record.data ?? {}
    const values = [remark.value, name, phones.value, storedPhones, tags.titles, labels]
    return Boolean(record.data && values.some((value) => value?.length))
  })

  async function load() {
    tags.forget()
    await record.load()
    if (!record.data) return
    // Once: what has been typed since must outlast a clean-up of the tags.
    if (!isFilled) {
      isFilled = true
      remark.value = asText(record.data.name)
      phoneRows.value = asList(record.data.phones).map((phone) => phoneRow(asText(phone)))
    }
    await tags.load()
  }

  const saving = useSubmit({
    check: () => checkPhones(phones.value) || (tags.isChoiceLoading() && '标签尚未加载，请点开标签查看'),
    async send() {
      const { phone, address } = record.data ?? {}
      const label_ids = tags.kept?.map((tag) => tag.id)
      await apiRequest('modifyStudentInfo', { id, name: remark.value, phones: phones.value, phone, address })
      if (label_ids) await apiRequest('addStudentLabel', { student_id: id, label_ids })
      toast('保存成功')
    },
  })

  async function manageTags() {
    await tags.close()
    tagsMayBeGone = true
    await toPath(TraineePath.cleanTags, { studentId: id })
  }

  // Reload only when needed: the user may just have looked up a number in another app, which must not wipe the form.
  usePageReturn(() => {
    if (tagsMayBeGone || !record.data) void load()
    tagsMayBeGone = false
  })
  void load()

  return reactive({
    record: computed(() => ({ ...record, load })),
    remark,
    phoneRows,
    tags,
    canFinish,
    addPhone: () => void phoneRows.value.push(phoneRow()),
    removePhone: (index: number) => void phoneRows.value.splice(index, 1),
    manageTags,
    finish: () => canFinish.value && saving.run(),
  })
}
