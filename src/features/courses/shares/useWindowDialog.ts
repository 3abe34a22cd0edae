/*
 * Turns a lesson and its saved times into a draft for the user to edit, and the confirmed draft
 * into share terms. `openShareTimeDialog` hands out a promise that `close` settles, either from
 * `save` with terms or from `cancel` without. The draft exists only while the dialog is open, and
 * `save` does nothing without it.
 */
import { reactive, ref } from 'vue'
import type { PeriodLesson } from '@/api/types/course'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { generate } from '@/features/sharing/share/generate'
import { toast } from '@/platform/feedback'
import { asNumber, asText } from '@/utils/loose'
import { isPreShare, lifetimeHours } from '../cards/lessonCard'
import { draftWindow, fetchSavedTimes, toClassWindow, windowProblem, type WindowDraft } from './classWindow'
import { log, type ShareSubject, type ShareTerms } from './share'
import type { DialogMode } from './shareMenus'

const USUAL_HOURS = 24
const MOST_HOURS = 99

export type WindowDialog = ReturnType<typeof useWindowDialog>

/** Asks for the class window and the validity of a lesson's link, and saves them for the period. */
export function useWindowDialog(reloadTimes: () => Promise<unknown>) {
  const draft = ref<WindowDraft>()
  const asksValidity = ref(false)
  const hours = ref('')
  const saving = useBusy()
  // The open question: the period to save for, and the resolver of the promise that the share is
  // waiting on.
  let asked: { period_id: string; answer(terms?: ShareTerms): void } | undefined

  /** Resolves when the dialog closes: with nothing when it was cancelled. */
  async function openShareTimeDialog({ pharmacyId, period }: ShareSubject, lesson: PeriodLesson, mode: DialogMode) {
    const fetchSaved = () =>
      fetchSavedTimes(pharmacyId, period.id).catch((error: unknown) => {
        // Failing to load the saved times does not stop the share, as the draft is then made
        // without them.
        log.warn('getLiveSendTime', error)
        return undefined
      })
    const saved = await generate(fetchSaved, '加载中...')
    asksValidity.value = mode === 'both'
    hours.value = String(isPreShare(lesson) ? lifetimeHours(lesson.unlock_time) : USUAL_HOURS)
    draft.value = draftWindow(lesson, saved)
    return new Promise<ShareTerms | undefined>((answer) => (asked = { period_id: asText(period.id), answer }))
  }

  function close(terms?: ShareTerms) {
    draft.value = undefined
    asked?.answer(terms)
    asked = undefined
  }

  // Keeps the value within 0 to 99: 120 becomes 99, and -3 becomes 0.
  const setHours = (value: number) => void (hours.value = String(Math.min(Math.max(value, 0), MOST_HOURS)))

  /** Not clamped to `MOST_HOURS`: a lesson that unlocks days ahead starts above that limit. */
  const stepDown = () => void (hours.value = String(Math.max(asNumber(hours.value) - 1, 0)))

  async function save() {
    if (!draft.value || !asked) return
    // Undefined means that the validity was not asked for, and passes the check. Unreadable input
    // becomes NaN, which fails `>= 0` and keeps the dialog open. Zero is accepted.
    const validity = asksValidity.value ? asNumber(hours.value, NaN) : undefined
    const problem = windowProblem(draft.value) || (validity === undefined || validity >= 0 ? '' : '请输入有效时间')
    if (problem) return toast(problem)

    const window = toClassWindow(draft.value)
    const times = { period_id: asked.period_id, ...window, expire_at: validity }
    // Although saving failed, the share goes on with the times from the dialog.
    const saveTimes = () =>
      apiRequest('putLiveSendTime', times).catch((error: unknown) => log.warn('putLiveSendTime', error))
    await generate(saveTimes, '保存中...')
    // Not awaited, so the share need not wait for the page to refresh its times.
    void reloadTimes()
    close({ window, hours: validity })
  }

  return reactive({
    draft,
    asksValidity,
    hours,
    openShareTimeDialog,
    stepDown,
    stepUp: () => setHours(asNumber(hours.value) + 1),
    // An emptied field settles at 0, while text that is no number falls back to 24.
    settleHours: () => setHours(asNumber(hours.value || 0, USUAL_HOURS)),
    confirm: () => saving.run(save),
    // Ignored during a save, which closes the dialog itself and answers with the terms.
    cancel: () => saving.active || close(),
  })
}
