/*
 * Loads a trainee's record, copies it into editable fields and sends them back. Each time the
 * record's data changes, the watcher refills the remark and phone rows and loads the tags, so
 * local edits last only until then. Saving checks the phones first, then sends the details and
 * after them the tags.
 */
import { computed, reactive, ref, watch } from 'vue'
import { apiRequest } from '@/common/request'
import { usePageReturn } from '@/composables/usePageShow'
import { useResourceOnce } from '@/composables/useResource'
import { useSubmit } from '@/composables/useSubmit'
import { toast } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { asList, asText } from '@/utils/loose'
import { validationRules } from '@/utils/validationRules'
import { TraineePath } from '../paths'
import { useTagChoice } from './useTagChoice'

export function checkPhones(phones: readonly string[]) {
  if (phones.includes('')) return '电话号码不能为空'
  // False means no problem. An empty list passes too, as `every` holds for it.
  return !phones.every(validationRules.phone.validate) && '请输入正确的手机号码'
}

/**
 * Shared by all forms, so a key is never reused and two rows with equal text stay distinct.
 */
let rowsMade = 0
const phoneRow = (text = '') => ({ key: ++rowsMade, text })

/** What staff note about a trainee: the remark, contact phones and tags. Nothing is saved before `finish`. */
export function useRemarkForm(id = '') {
  const remark = ref('')
  const phoneRows = ref<ReturnType<typeof phoneRow>[]>([])
  const phones = computed(() => phoneRows.value.map(({ text }) => text))
  const record = useResourceOnce(async () => (id ? (await apiRequest('getStudentDetail', { id })).data : null))
  const tags = useTagChoice(() => asList(record.data?.labels))
  let tagsMayBeGone = false

  /** An empty form has something to save if the record holds something. */
  const canFinish = computed(() => {
    const { name, phones: storedPhones, labels } = record.data ?? {}
    const values = [remark.value, name, phones.value, storedPhones, tags.titles, labels]
    return Boolean(record.data && values.some((value) => value?.length))
  })

  watch(
    () => record.data,
    (stored) => {
      remark.value = asText(stored?.name)
      phoneRows.value = asList(stored?.phones).map((phone) => phoneRow(asText(phone)))
      void tags.load()
    },
  )

  const saving = useSubmit({
    check: () => checkPhones(phones.value),
    async send() {
      const { phone, address } = record.data ?? {}
      // Undefined until the tags have loaded, and then the tag request is skipped. An empty list
      // is still sent.
      const label_ids = tags.kept?.map((tag) => tag.id)
      await apiRequest('modifyStudentInfo', { id, name: remark.value, phones: phones.value, phone, address })
      if (label_ids) await apiRequest('addStudentLabel', { student_id: id, label_ids })
      toast('保存成功')
    },
  })

  async function manageTags() {
    // Settles the ticks first, because a later load resets them to the kept choice.
    await tags.close()
    tagsMayBeGone = true
    await toPath(TraineePath.cleanTags, { studentId: id })
  }

  usePageReturn(() => {
    if (tagsMayBeGone) void tags.load()
    // Cleared so that returns from other pages don't load the tags again.
    tagsMayBeGone = false
  })

  return reactive({
    record,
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
