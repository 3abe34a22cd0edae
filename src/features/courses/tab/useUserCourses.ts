import { ref, shallowRef } from 'vue'
import type { EnrolledLesson } from '@/api/types/course'
import { tryRequest } from '@/common/request'
import { hasToken } from '@/common/request/tokens'
import { useLatest } from '@/composables/useLatest'
import { passesWechatRule, readEnrolledLessons, readScienceCourses, type ScienceCourse } from './courseLists'

/** The user's own lessons and the public ones. A list that fails to load is empty, and the other still shows. */
export function useUserCourses() {
  const enrolled = shallowRef<EnrolledLesson[]>([])
  const science = shallowRef<ScienceCourse[]>([])
  const loaded = ref(false)
  const latest = useLatest()

  async function getList() {
    const isLatest = latest.begin()
    const open = await tryRequest('popularScienceCommonLive', {})
    if (!isLatest()) return
    science.value = readScienceCourses(open)

    const own = hasToken() && passesWechatRule() ? await tryRequest('appStudentLiveList', {}) : undefined
    if (!isLatest()) return
    enrolled.value = readEnrolledLessons(own?.data)
    loaded.value = true
  }

  return { enrolled, science, loaded, getList }
}
