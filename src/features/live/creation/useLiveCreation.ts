/*
 * Holds the choice of a column, a camp period and a live, and sends the three as a binding. The
 * pharmacy is read once at setup and its columns are loaded through the catalogue; a chosen period
 * then brings the lives on offer. A new list of options drops the chosen live, so submit, which
 * needs one, cannot pair a live from an old list with a new period.
 */
import { computed, reactive, shallowRef, watch } from 'vue'
import type { Id } from '@/api/types/common'
import { currentPharmacy } from '@/common/pharmacyStorage'
import { apiRequest } from '@/common/request'
import { useLeave } from '@/composables/useLeave'
import { useSubmit } from '@/composables/useSubmit'
import { useLessonCatalogue } from '@/features/courses/cards/useLessonCatalogue'
import { usePeriodResource } from '@/features/live/centre/usePeriodResource'
import { toast } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { failureText } from '@/utils/failure'
import { unwrapRows } from '@/utils/loose'
import { toBindableLive, type BindableLive } from './bindableLive'

/**
 * Asks for the whole list as one page, since nothing here fetches a second one.
 */
const EVERYTHING = { page: 1, page_size: 9999 }
const LEAVE_WITHOUT_PHARMACY_MS = 800
/**
 * Built from a record without an id, so it carries the fallback id of toBindableLive. chooseLive
 * recognises the placeholder by that id.
 */
const NO_LIVE = toBindableLive({ name: '请选择直播' })

/**
 * Takes the place of the catalogue's own way of fetching columns. The name of a column becomes its
 * title, and a title of its own counts only where there is no name.
 */
async function fetchColumns(pharmacy_id: Id) {
  const { data } = await apiRequest('getWZCategory', { pharmacy_id, ...EVERYTHING })
  return { data: unwrapRows(data).map(({ id, name, title }) => ({ id, title: name ?? title ?? '' })) }
}

/** Binds one of the pharmacy's lives to a camp period. */
export function useLiveCreation() {
  const pharmacy_id = currentPharmacy().id ?? ''
  const page = useLeave()
  const catalogue = useLessonCatalogue({ withLessons: false, fetchColumns })
  const { choices, state } = catalogue
  // A shallow ref is enough, because a live is replaced as a whole and its fields are not changed
  // here.
  const live = shallowRef<BindableLive>()

  const lives = usePeriodResource(choices, async () => {
    const { data } = await apiRequest('getLiveList', {
      pharmacy_id,
      column_id: choices.column?.id,
      is_live: true,
      ...EVERYTHING,
    })
    return unwrapRows(data).map(toBindableLive)
  })
  // The placeholder is added only in front of real lives. An empty array thus still means that
  // there is nothing to choose, on which hasNoLive relies.
  const liveOptions = computed(() => (lives.data?.length ? [NO_LIVE, ...lives.data] : []))
  const chooseLive = (option: BindableLive) => (live.value = option.id === NO_LIVE.id ? undefined : option)
  // The sync flush clears the choice at the moment the options change. With the default flush the
  // old live would stay until the watchers run, and could be sent meanwhile.
  watch(liveOptions, () => (live.value = undefined), { flush: 'sync' })

  const loading = computed(() => state.loading || lives.loading)
  const failed = computed(() => state.failed || lives.failed)
  const hasNoLive = computed(() => !loading.value && !failed.value && !liveOptions.value.length)

  function send() {
    const binding = { column_id: choices.column?.id ?? '', id: choices.period?.id ?? '', live_id: live.value?.id ?? '' }
    // A failure is told here and becomes false, so the promise that send returns does not reject
    // for a failed request.
    return withLoading(() => apiRequest('bindLiveToColumn', { pharmacy_id, ...binding }), '提交中').catch(
      (error: unknown) => {
        toast(failureText(error, '创建失败，请检查接口或联系管理员'), { duration: 2500 })
        return false
      },
    )
  }

  // The live stands for all three choices: lives are fetched only for a chosen period, and a
  // change of the options clears the live. With a live chosen this gives false, otherwise the text
  // to show.
  const check = () => !live.value && '请选择栏目、营期和直播'
  const submit = useSubmit({ check, send, doneText: '创建成功', leaveAfterMs: 1200 })

  if (pharmacy_id) {
    void catalogue.choosePharmacy(pharmacy_id)
    // Only the first load has a message of its own.
    watch(loading, () => failed.value && toast('加载栏目失败'), { once: true })
  } else {
    // Nothing is loaded without a pharmacy. The short delay leaves the toast on view before the
    // page is left.
    toast('请先选择药店')
    page.after(LEAVE_WITHOUT_PHARMACY_MS)
  }

  return reactive({
    choices,
    chooseColumn: catalogue.chooseColumn,
    choosePeriod: catalogue.choosePeriod,
    live,
    liveOptions,
    hasNoLive,
    chooseLive,
    failed,
    // A failed catalogue goes first, as the lives are asked for by the period that is chosen in
    // it.
    retry: () => (state.failed ? state.retry() : lives.load()),
    submit,
  })
}
