/*
 * Tells whether the user chats as staff and, for staff, opens the trainee page of the chat's peer.
 * The peer's channel id without its IM prefix serves as the union id for a details request, and
 * the first column in the answer supplies the ids for the page's query.
 */
import { computed } from 'vue'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { usePagePharmacy } from '@/composables/usePagePharmacy'
import { toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { whileHere } from '@/platform/whileHere'
import { useUserStore } from '@/store/user'
import { withoutImPrefix } from '@/utils/imUid'
import { sameId } from '@/utils/loose'
import { hasAnyRole } from '@/utils/roles'

const TRAINEE_PATH = '/pages/live/files/studentList/sub_pages/studentDetails'

async function openTrainee(unionId: string) {
  const { data } = await whileHere(apiRequest('getStudentAppDetails', { union_id: unionId }))
  const column = data?.columns?.[0]
  // Without a student id in the first column there is no record to open, so the tap ends with no
  // message.
  if (!column?.student_id) return
  const query = {
    id: column.student_id,
    k: 1,
    pagePath: '信息详情',
    columnId: column.id,
    unionId,
    names: data?.names ?? '',
  }
  await toPath(TRAINEE_PATH, query)
}

/** Whether the user chats as a member of staff, who may send courses and open the peer's trainee record. */
export function useStaff(channelId: string) {
  const user = useUserStore()
  const opening = useBusy()
  usePagePharmacy()
  const isStaff = computed(
    () => hasAnyRole(user.userRoles, ['manager', 'customer_service']) && sameId(storage.get('service_login'), 1),
  )

  async function openTraineeRecord() {
    // The role is checked at the tap too, so the action does nothing for others even where a
    // caller offers it.
    if (isStaff.value) await opening.run(() => openTrainee(withoutImPrefix(channelId)))
  }

  return { isStaff, openTraineeRecord }
}
