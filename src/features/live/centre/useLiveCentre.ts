/*
 * Loads the lesson catalogue of the working pharmacy and follows that pharmacy when it changes.
 * The column and period chosen in the catalogue then supply the request for the participant counts
 * and the parameters of the pages that are opened. Sharing takes two steps: startShare remembers a
 * lesson and asks for a target, and shareTo uses the lesson up.
 */
import { computed, nextTick, ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { PeriodLesson } from '@/api/types/course'
import type { PharmacyRecord } from '@/api/types/pharmacy'
import { apiRequest } from '@/common/request'
import { useLeave } from '@/composables/useLeave'
import { usePageReturn } from '@/composables/usePageShow'
import { useWorkingPharmacy } from '@/features/account/session/useWorkingPharmacy'
import { useLessonCatalogue } from '@/features/courses/cards/useLessonCatalogue'
import { LIVE_VIEWER_PATH } from '@/features/live/room/paths'
import { canViewerShareLive } from '@/features/live/room/viewer'
import { useLiveShare } from '@/features/live/share/useLiveShare'
import type { PosterHost } from '@/features/sharing/share/poster/stage'
import type { ShareChannel } from '@/features/sharing/share/systemShare'
import { toast } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { useUserStore } from '@/store/user'
import { firstText, sameId } from '@/utils/loose'
import { coverOf } from './liveLessons'
import { usePeriodResource } from './usePeriodResource'

const STATISTICS_PATH = '/pages/live/files/liveCenter/data'

/** The live lessons of a pharmacy's camp periods: opening, measuring and sharing them. */
export function useLiveCentre(poster: PosterHost) {
  const catalogue = useLessonCatalogue({ onlyLives: true })
  const { choices, state } = catalogue
  const { chooseAndShare } = useLiveShare(poster, { quietLinkFailure: true })
  const choosingTarget = ref(false)
  // The lesson between startShare and shareTo. It is a plain variable, as nothing on view depends
  // on it.
  let shared: PeriodLesson | undefined

  const page = useLeave()
  const pharmacy = useWorkingPharmacy(follow)
  let loadedId: Id | undefined

  /** A chat above may show another pharmacy for a while. Back here the first is current again, and its period still chosen. */
  async function follow({ id }: PharmacyRecord) {
    // A change made while another page is on top is passed over. loadedId keeps its old value
    // then, by which the return handler below sees whether a load is still due.
    if (!page.isOnTop()) return
    // Set before the wait, so that a return to the page during the load finds equal ids and does
    // not start a second load.
    loadedId = id
    await catalogue.choosePharmacy(id)
    // An empty list of columns says something about the pharmacy only once the load is over and
    // has not failed.
    if (!state.loading && !state.failed && !choices.columns.length) toast('该药店没有直播栏目')
  }

  usePageReturn(async () => {
    // The web runtime still restores the scrolling areas of the page, which must not go before that.
    await nextTick()
    if (pharmacy.chosen && !sameId(pharmacy.chosen.id, loadedId)) await follow(pharmacy.chosen)
  })

  // The pharmacy and the column are read when the request is made, not when the resource is set
  // up, so they belong to the period that is being asked about.
  const counts = usePeriodResource(choices, async ({ id }) => {
    const params = { pharmacy_id: pharmacy.chosen?.id ?? '', column_id: choices.column?.id ?? '', id }
    return (await apiRequest('statisticsNewCampParticipants', params)).data
  })

  function openLesson(lesson: PeriodLesson) {
    // The id of the binding goes before the lesson's own id, which serves only where there is no
    // binding id.
    const live_id = firstText(lesson.bind_id, lesson.id)
    if (!live_id) return toast('缺少直播信息')

    const sharer_id = useUserStore().userId ?? undefined
    void toPath(LIVE_VIEWER_PATH, { live_id, skip_live_bind: 1, sharer_id, campPeriod: choices.period?.id })
  }

  function openStatistics({ id }: PeriodLesson) {
    const { period } = choices
    void toPath(STATISTICS_PATH, { pid: period?.id, liveid: id, storeid: pharmacy.chosen?.id, pname: period?.name })
  }

  function startShare(lesson: PeriodLesson) {
    shared = lesson
    choosingTarget.value = true
  }

  async function shareTo(channel: ShareChannel) {
    if (!shared) return
    // Copied out before shared is cleared. Clearing it before the wait means that a second call
    // for the same choice finds nothing and returns.
    const live = { bindLiveId: firstText(shared.bind_id), title: firstText(shared.name), coverUrl: coverOf(shared) }
    shared = undefined
    await chooseAndShare({ ...live, campPeriod: firstText(choices.period?.id), channel })
  }

  return {
    catalogue,
    pharmacy,
    counts,
    loading: computed(() => pharmacy.loading || state.loading),
    failed: computed(() => (pharmacy.chosen ? state : pharmacy).failed),
    // Makes the same distinction as failed above, so the step that is retried is the one whose
    // failure is shown: the pharmacies while none is chosen, the catalogue after that.
    retry: () => (pharmacy.chosen ? state.retry() : pharmacy.load()),
    mayShare: computed(canViewerShareLive),
    choosingTarget,
    openLesson,
    openStatistics,
    startShare,
    shareTo,
  }
}
