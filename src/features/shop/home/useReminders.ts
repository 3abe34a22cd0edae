/*
 * Gathers the home screen's reminders into one reactive object. The questionnaire comes from
 * storage and follows app events, while orders and courses are asked for only when someone is
 * signed in. A check that gets no answer leaves its earlier result in place.
 */
import { reactive, ref } from 'vue'
import { tryRequest } from '@/common/request'
import { isSignedIn } from '@/common/signIn'
import { useAppEvent } from '@/composables/useAppEvent'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { asList, asNumber } from '@/utils/loose'

/** What is waiting for the customer: a questionnaire left unfinished, orders to confirm, courses to watch. */
export function useReminders() {
  const questionnaireId = ref(storage.get('table_id'))
  const orderWaiting = ref(false)
  const courses = ref<unknown[]>([])
  const coursesShown = ref(false)

  async function checkOrders() {
    if (!isSignedIn() || !useUserStore().userInfo?.phone_user_id) return
    // Only `total` is used, so one page is enough to learn whether any order waits.
    const answer = await tryRequest('getOrder', { page: 1, page_size: 10, order_status: 'wait_confirm' })
    if (answer) orderWaiting.value = asNumber(answer.total) > 0
  }

  async function checkCourses() {
    const answer = isSignedIn() && (await tryRequest('appStartList'))
    if (!answer) return
    courses.value = asList(answer.data)
    // An empty list does not close a sheet that is already open.
    if (courses.value.length) coursesShown.value = true
  }

  useAppEvent('clear_tableId', () => (questionnaireId.value = undefined))
  useAppEvent('loginUpdata', () => {
    // Another user may have signed in.
    questionnaireId.value = storage.get('table_id')
    void checkCourses()
  })
  return reactive({ questionnaireId, orderWaiting, courses, coursesShown, checkOrders, checkCourses })
}
