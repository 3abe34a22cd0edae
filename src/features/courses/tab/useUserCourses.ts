import { watch } from 'vue'
import { apiRequest } from '@/common/request'
import { hasToken } from '@/common/request/tokens'
import { useResource } from '@/composables/useResource'
import { useUserStore } from '@/store/user'
import { passesWechatRule, readEnrolledLessons, readScienceCourses } from './courseLists'

/** The user's own lessons and the public ones. When one list fails to load, the other still shows. */
export function useUserCourses() {
  const science = useResource(async () => readScienceCourses(await apiRequest('popularScienceCommonLive', {})), {
    immediate: false,
  })
  const enrolled = useResource(
    async () =>
      hasToken() && passesWechatRule() ? readEnrolledLessons((await apiRequest('appStudentLiveList', {})).data) : [],
    { immediate: false },
  )

  // The tab outlives a change of account.
  watch(
    () => useUserStore().userId,
    () => (enrolled.data = undefined),
  )

  async function getList() {
    await Promise.all([science.load(), enrolled.load()])
  }

  return { enrolled, science, getList }
}
