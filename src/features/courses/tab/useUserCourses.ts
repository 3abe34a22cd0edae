import { apiRequest } from '@/common/request'
import { hasToken } from '@/common/request/tokens'
import { useResource } from '@/composables/useResource'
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

  async function getList() {
    await Promise.all([science.load(), enrolled.load()])
  }

  return { enrolled, science, getList }
}
