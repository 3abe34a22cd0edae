/*
 * Backs the course picker: the working pharmacy feeds the lesson catalogue, and a chosen lesson
 * becomes a card for the page that opened this one. Loading starts at once for a signed-in user;
 * anyone else is told to sign in and taken back after a moment. Sharing runs through a busy guard
 * and ends by leaving the page and handing over the card.
 */
import { computed } from 'vue'
import type { PeriodLesson } from '@/api/types/course'
import { hasToken } from '@/common/request/tokens'
import { useBusy } from '@/composables/useBusy'
import { useLeave } from '@/composables/useLeave'
import { useWorkingPharmacy } from '@/features/account/session/useWorkingPharmacy'
import { toast, toastSuccess } from '@/platform/feedback'
import { goBack } from '@/platform/navigation'
import { useOpener } from '@/platform/page'
import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { useUserStore } from '@/store/user'
import { sleep } from '@/utils/async'
import { createLogger } from '@/utils/logger'
import { createLessonCard, hasEnded } from './lessonCard'
import { useLessonCatalogue } from './useLessonCatalogue'

const LEAVE_SIGNED_OUT_MS = 1500
const LEAVE_WITH_CARD_MS = 800

const log = createLogger('shareColumn')

/** The course picker: choose a lesson, and hand its card to the page below. */
export function useShareColumn() {
  const page = useLeave()
  const catalogue = useLessonCatalogue()
  const { state, choosePharmacy } = catalogue
  const pharmacy = useWorkingPharmacy(({ id }) => choosePharmacy(id))
  const sharing = useBusy()
  const answer = useOpener()

  async function share(lesson: PeriodLesson) {
    // Read once at the start, so the card keeps the period it was asked for even if another is
    // chosen while it is being made.
    const { period } = catalogue.choices
    if (!period || hasEnded(lesson)) return
    // A failure is logged and shown here and resolves to undefined, so share stops at its check
    // for a card and the picker stays open.
    const makeCard = () =>
      createLessonCard({ lesson, periodId: period.id, sharerId: useUserStore().userId ?? '' }).catch(
        (error: unknown) => {
          log.error('分享课程失败:', error)
          toast('分享失败')
        },
      )
    const card = await whileHere(withLoading(makeCard, '生成分享中...'))
    if (!card) return

    toastSuccess('已生成分享信息')
    // The card is sent even if the user has gone back meanwhile.
    await sleep(LEAVE_WITH_CARD_MS)
    // The way back is awaited first, so the card is handed over after it.
    await page.now(goBack)
    answer('shareColumnResult', card)
  }

  if (hasToken()) {
    void pharmacy.load()
  } else {
    toast('请先登录')
    page.after(LEAVE_SIGNED_OUT_MS, goBack)
  }

  return {
    catalogue,
    pharmacy,
    loading: computed(() => pharmacy.loading || state.loading),
    failed: computed(() => (pharmacy.chosen ? state : pharmacy).failed),
    // Until a pharmacy is chosen the catalogue has nothing to repeat, so the pharmacy itself is
    // loaded again. The failed flag switches between the two in the same way.
    retry: () => (pharmacy.chosen ? state.retry() : pharmacy.load()),
    share: (lesson: PeriodLesson) => sharing.run(() => share(lesson)),
  }
}
