import { apiRequest } from '@/common/request'
import { hasToken } from '@/common/request/tokens'
import { useResource } from '@/composables/useResource'
import { storage } from '@/platform/storage'
import { passesWechatRule, readEnrolledLessons, readScienceCourses } from './courseLists'

/**
 * Whoever's session has ended is asked to sign in by the request. That includes staff on an iPhone without a WeChat, who
 * would otherwise never get back to their desk.
 */
const mayHaveLessons = () => storage.get('userinfo') && (!hasToken() || passesWechatRule())

/** The user's own lessons and the public ones. When one list fails to load, the other still shows. */
export function useUserCourses() {
  const science = useResource(async () => readScienceCourses(await apiRequest('popularScienceCommonLive', {})), {
    immediate: false,
  })
  const enrolled = useResource(
    async () => (mayHaveLessons() ? readEnrolledLessons((await apiRequest('appStudentLiveList', {})).data) : []),
    { immediate: false },
  )

  async function getList() {
    await Promise.all([science.load(), enrolled.load()])
  }

  return { enrolled, science, getList }
}
