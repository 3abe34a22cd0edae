import type { StudentRecord } from '@/api/types/student'
import { useBusy } from '@/composables/useBusy'
import { firstText } from '@/utils/loose'
import type { CourseChoice } from '../record/courseChoices'
import { openClassHistory } from './openTraineePages'
import { startTraineeArchive, startTraineeOrder } from './startWizards'
import { blockLabel, toggleTraineeBlock } from './toggleTraineeBlock'
import { usePeriodChange } from './usePeriodChange'
import { useTraineeForm } from './useTraineeForm'

export interface MenuEntry {
  label: string
  run: () => unknown
}

interface Host {
  columns: () => readonly CourseChoice[]
  /** Loads the page's trainees again, after one has changed. */
  reload: () => unknown
  onBlockChanged?: () => unknown
}

export type TraineeActions = ReturnType<typeof useTraineeActions>

/** What staff can do with a trainee, in the list and on the details page. `TraineeDialogs` shows the dialogs. */
export function useTraineeActions({ columns, reload, onBlockChanged }: Host) {
  const form = useTraineeForm(columns, reload)
  const periodChange = usePeriodChange(reload)
  const starting = useBusy()

  /** Orders and archives need a phone number. For a trainee without one, these entries open the form that asks for it. */
  function wizardEntries(trainee: StudentRecord): MenuEntry[] {
    const entry = (label: string, start: () => Promise<unknown>) => ({
      label,
      run: () => (firstText(trainee.phone) ? starting.run(start) : form.open(trainee)),
    })
    return [
      entry('非药品下单', () => startTraineeOrder(trainee, '非药品下单')),
      entry('药品下单', () => startTraineeOrder(trainee, '药品下单')),
      entry('建档', () => startTraineeArchive(trainee)),
    ]
  }

  const courseEntries = (trainee: StudentRecord): MenuEntry[] => [
    { label: '看课记录', run: () => openClassHistory(trainee) },
    { label: '更换营期', run: () => periodChange.open(trainee) },
    { label: blockLabel(trainee), run: async () => (await toggleTraineeBlock(trainee)) && onBlockChanged?.() },
  ]

  return { form, periodChange, wizardEntries, courseEntries }
}
