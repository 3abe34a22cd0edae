import { computed } from 'vue'
import type { PeriodLesson } from '@/api/types/course'
import { hasToken } from '@/common/request/tokens'
import { usePageTimer } from '@/composables/usePageTimer'
import { useWorkingPharmacy } from '@/features/account/session/useWorkingPharmacy'
import { emit } from '@/platform/events'
import { hideLoading, showLoading, toast, toastSuccess } from '@/platform/feedback'
import { goBack } from '@/platform/navigation'
import { useUserStore } from '@/store/user'
import { createLogger } from '@/utils/logger'
import { createLessonCard, hasEnded } from './lessonCard'
import { useLessonCatalogue } from './useLessonCatalogue'

const LEAVE_SIGNED_OUT_MS = 1500
const LEAVE_WITH_CARD_MS = 800

const log = createLogger('shareColumn')

/** The course picker: choose a lesson, and hand its card to the page below. */
export function useShareColumn() {
  const timer = usePageTimer()
  const catalogue = useLessonCatalogue()
  const { state, choosePharmacy } = catalogue
  const pharmacy = useWorkingPharmacy(({ id }) => choosePharmacy(id))
  let sharing = false

  async function share(lesson: PeriodLesson) {
    const { period } = catalogue.choices
    if (sharing || !period || hasEnded(lesson)) return
    sharing = true
    showLoading('生成分享中...')
    try {
      const card = await createLessonCard({ lesson, periodId: period.id, sharerId: useUserStore().userId ?? '' })
      hideLoading()
      toastSuccess('已生成分享信息')
      timer.after(LEAVE_WITH_CARD_MS, async () => {
        await goBack()
        emit('shareColumnResult', card)
        sharing = false
      })
    } catch (error) {
      log.error('分享课程失败:', error)
      hideLoading()
      toast('分享失败')
      sharing = false
    }
  }

  if (hasToken()) {
    void pharmacy.load()
  } else {
    toast('请先登录')
    timer.after(LEAVE_SIGNED_OUT_MS, () => goBack())
  }

  return {
    catalogue,
    pharmacy,
    loading: computed(() => pharmacy.loading || state.loading),
    failed: computed(() => (pharmacy.chosen ? state : pharmacy).failed),
    retry: () => (pharmacy.chosen ? state.retry() : pharmacy.load()),
    share,
  }
}
