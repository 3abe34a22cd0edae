import { computed, reactive, ref, shallowRef } from 'vue'
import type { StudentRecord } from '@/api/types/student'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { tryRequest } from '@/common/request'
import { useLeave } from '@/composables/useLeave'
import { useSubmit } from '@/composables/useSubmit'
import { toast, toastSuccess } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { withLoading } from '@/platform/withLoading'
import { useUserStore } from '@/store/user'
import { asText, firstText } from '@/utils/loose'
import { validationRules } from '@/utils/validationRules'
import { TraineePath } from '../paths'
import type { CourseChoice } from '../record/courseChoices'

export interface TraineeFields {
  name: string
  phone: string
  column: CourseChoice | undefined
}

export function checkTraineeForm({ name, phone, column }: TraineeFields, { needsColumn }: { needsColumn: boolean }) {
  if (!name.trim()) return '请输入学员姓名'
  if (needsColumn && !column?.id) return '请指定一个栏目'
  if (!phone.trim()) return '请输入手机号'
  return !validationRules.phone.validate(phone.trim()) && '请输入有效的11位手机号码'
}

/** The name that staff gave the trainee comes first, since the form saves it back. */
const givenName = (trainee?: StudentRecord) => firstText(trainee?.name, trainee?.nickname)

/** One form adds a trainee, or supplies the phone number that a trainee lacks. */
export function useTraineeForm(columns: () => readonly CourseChoice[], reload: () => unknown) {
  const user = useUserStore()
  const page = useLeave()
  const visible = ref(false)
  const fields = reactive<TraineeFields>({ name: '', phone: '', column: undefined })
  /** The trainee whose phone is supplied; none while one is added. */
  const trainee = shallowRef<StudentRecord>()

  function open(given?: StudentRecord) {
    trainee.value = given
    const column = given && columns().find(({ name }) => name === given.column_name)
    Object.assign(fields, { name: givenName(given), phone: '', column })
    visible.value = true
  }

  /** The request has told of a failure. */
  function settle(succeeded: boolean) {
    // The server may have acted although no answer came. It then refuses to do so again, and only the new record leads on.
    reload()
    if (!succeeded) return
    visible.value = false
    toastSuccess('添加成功')
  }

  async function add() {
    const body = { phone: fields.phone.trim(), name: fields.name.trim(), column_id: fields.column?.id ?? '' }
    const answer = await tryRequest('createStudent', body)
    const id = answer?.data
    if (answer && !id) toast('网络错误，请重试')
    settle(Boolean(id))
    if (id) await page.now(() => toPath(TraineePath.binding, { id, pharmacy_id: getCurrentPharmacyId() }))
  }

  async function supplyPhone({ id, address, phone: oldPhone }: StudentRecord) {
    const { name, phone } = fields
    await tryRequest('modifyStudentInfo', { id, address, name, phone: oldPhone })
    const answer = await tryRequest('postStudentComplete', { id, phone: phone.trim() })
    settle(Boolean(answer))
  }

  const submit = useSubmit({
    check: () => checkTraineeForm(fields, { needsColumn: !trainee.value }),
    send: () => withLoading(() => (trainee.value ? supplyPhone(trainee.value) : add()), '添加中...'),
    leave: false,
  })

  return reactive({
    visible,
    fields,
    columns: computed(columns),
    suppliesPhone: computed(() => Boolean(trainee.value)),
    nameLocked: computed(() => Boolean(givenName(trainee.value))),
    sharer: computed(() => `${user.userPhone} (${asText(user.userInfo?.team_name)})`),
    open,
    submitTraineeForm: submit.run,
  })
}
