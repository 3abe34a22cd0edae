import { computed, shallowRef } from 'vue'
import type { PeriodLesson } from '@/api/types/course'
import type { PharmacyRecord } from '@/api/types/pharmacy'
import { fetchApprovedPharmacies, pickApprovedPharmacy, setCurrentPharmacy } from '@/common/pharmacyStorage'
import { hasToken } from '@/common/request/tokens'
import { usePageTimer } from '@/composables/usePageTimer'
import { useResource } from '@/composables/useResource'
import { emit } from '@/platform/events'
import { alert, hideLoading, showLoading, toast, toastSuccess } from '@/platform/feedback'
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
  const pharmacy = shallowRef<PharmacyRecord>()
  const firstPharmacy = useResource(pickFirstPharmacy, { immediate: false })
  let sharing = false

  function selectPharmacy(chosen: PharmacyRecord | null) {
    if (!chosen) return
    setCurrentPharmacy(chosen)
    pharmacy.value = chosen
    void choosePharmacy(chosen.id)
  }

  async function pickFirstPharmacy() {
    const picked = pickApprovedPharmacy(await fetchApprovedPharmacies())
    if (picked) selectPharmacy(picked)
    else void alert({ title: '提示', content: '您还没有加入任何药店', confirmText: '返回' }).then(() => goBack())
  }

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
    void firstPharmacy.load()
  } else {
    toast('请先登录')
    timer.after(LEAVE_SIGNED_OUT_MS, () => goBack())
  }

  return {
    catalogue,
    pharmacy,
    loading: computed(() => firstPharmacy.loading || state.loading),
    failed: computed(() => (pharmacy.value ? state : firstPharmacy).failed),
    retry: () => (pharmacy.value ? state.retry() : firstPharmacy.load()),
    selectPharmacy,
    share,
  }
}
