/*
 * Lets the user replace a pharmacy's licence pictures and then save them together. Loading makes
 * one slot per licence from the stored record; `pick` uploads a picture and puts its id and
 * address into the slot; `save` sends the ids of all slots.
 */
import { reactive } from 'vue'
import type { Id } from '@/api/types/common'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { apiRequest } from '@/common/request'
import { settings } from '@/common/settings'
import { useResourceOnce } from '@/composables/useResource'
import { useSubmit } from '@/composables/useSubmit'
import { useUserInput } from '@/composables/useUserInput'
import { uploadPicture } from '@/features/sharing/uploads/uploadPicture'
import { toast } from '@/platform/feedback'
import { pickImage } from '@/platform/images'
import { failureText } from '@/utils/failure'
import { createLogger } from '@/utils/logger'
import { required } from '../forms/required'
import { LICENCE_SLOTS } from './licences'

/**
 * A picture of exactly 2,097,152 bytes is still accepted.
 */
const LARGEST_BYTES = 2 * 1024 * 1024
const log = createLogger('aptitude')

interface Slot {
  id: Id
  url: string
  uploading: boolean
}

/** Gives the slot if it has a new picture. */
async function replacePicture(slot: Slot) {
  if (slot.uploading) return
  try {
    const picked = await pickImage({ original: true })
    if (!picked) return
    if (picked.size > LARGEST_BYTES) return toast('图片大小不能大于2MB')
    // Set before the upload begins, this keeps out a second pick for the slot and makes `save`
    // refuse.
    slot.uploading = true
    const { id, url } = await uploadPicture(picked.path, settings.licencesFolder)
    // Id and address change together after a successful upload, so a failed one leaves the former
    // picture in place.
    return Object.assign(slot, { id, url })
  } catch (error) {
    log.error('图片上传失败:', error)
    toast(failureText(error, '图片上传失败，请重试'))
  } finally {
    slot.uploading = false
  }
}

/** An uploaded picture belongs to the pharmacy only once it has been saved. */
export function useLicenceUpload() {
  // Read once, so loading and saving concern the same pharmacy even if the current one changes in
  // between.
  const pharmacy_id = getCurrentPharmacyId()

  const slots = useResourceOnce(async () => {
    // The inner `required` fails before a request is made without an id, the outer one when the
    // answer has no record.
    const stored = required((await apiRequest('getStoreDetailAll', { id: required(pharmacy_id) })).data)
    return LICENCE_SLOTS.map(({ key, label }) => ({
      key,
      label,
      id: stored[`${key}_id`] ?? '',
      url: stored[key] ?? '',
      uploading: false,
    }))
  })

  const noteInput = useUserInput(() => true)

  const save = useSubmit({
    source: slots,
    // Saving during an upload would send the slot's former id.
    check: () => slots.data?.some((slot) => slot.uploading) && '图片上传中，请稍候',
    send() {
      // Untouched slots send their stored id and empty ones '', keyed by picture field.
      const pictureIds = Object.fromEntries(required(slots.data).map(({ key, id }) => [key, id]))
      return apiRequest('uploadStoreAptitude', { ...pictureIds, pharmacy_id })
    },
    doneText: '操作成功',
    leaveAfterMs: 1000,
  })

  async function pick(slot: Slot) {
    // No picture can be changed while a save runs or after it is done, and input is noted just for
    // an actual replacement.
    if (!save.active && !save.done && (await replacePicture(slot))) noteInput()
  }

  return reactive({ slots, save, pick })
}
