/*
 * Holds the state of a join application form and the steps around it. The form starts with the
 * phone number from the user store and the other fields empty. Single fields are checked through
 * one validator, whose errors go out with the form. Submitting validates everything, and only a
 * valid form reaches forgetInput and the status page.
 */
import { computed, reactive } from 'vue'
import type { Region } from '@/api/types/address'
import { regionText } from '@/features/account/address/deliveryAddress'
import { forgetInput } from '@/platform/leadAway'
import { toPath } from '@/platform/navigation'
import { useUserStore } from '@/store/user'
import { FormValidator, type FormRules } from '@/utils/FormValidator'
import { asText } from '@/utils/loose'
import { validationRules } from '@/utils/validationRules'

type Field = 'name' | 'owner_name' | 'phone' | 'region' | 'address'
type JoinApplicationForm = Record<Field, string>

const STATUS_PATH = '/pages/mine/subPackages/inviteOpenStore/components/institutionalReviewStatus'

const required = (message: string) => ({ required: true, message })
/**
 * The message comes after the spread, so it replaces the one made from the empty text.
 */
const atLeast = (length: number, message: string) => ({ ...validationRules.minLength(length, ''), message })

const RULES: FormRules<Field> = {
  name: [required('请输入名字'), atLeast(2, '姓名至少2个字符')],
  owner_name: [required('请输入机构联系人'), atLeast(2, '机构联系人姓名至少2个字符')],
  phone: [required('请输入手机号'), validationRules.phone],
  region: [required('请选择所在地区')],
  address: [required('请输入街道地址'), atLeast(1, '地址至少1个字符')],
}

export function useJoinApplication() {
  const phone = asText(useUserStore().userInfo?.phone)
  const form = reactive<JoinApplicationForm>({ name: '', owner_name: '', phone, region: '', address: '' })
  const validator = new FormValidator(RULES)
  // A field of blanks counts as empty. Length rules play no part: a one-character name completes
  // the form, though its rule asks for two.
  const isComplete = computed(() => Object.values(form).every((value) => value.trim()))

  const check = (field: Field) => validator.validateField(field, form[field])

  function takeRegion(regions: Region[]) {
    // An empty list keeps the region chosen before. The check runs either way, so a region never
    // chosen gets its required message.
    if (regions.length) form.region = regionText(regions)
    check('region')
  }

  /** The server has no entry for applications: nothing is sent. */
  async function submit() {
    if (!validator.validateForm(form).valid) return
    forgetInput()
    await toPath(STATUS_PATH)
  }

  return { form, errors: validator.errors, isComplete, check, takeRegion, submit }
}
