import type { FamilyMember } from '@/api/types/family'
import { apiRequest } from '@/common/request'
import { useAppEvent } from '@/composables/useAppEvent'
import { useBusy } from '@/composables/useBusy'
import { useResource } from '@/composables/useResource'
import { goBack, hasPreviousPage, HOME_PATH, reLaunch } from '@/platform/navigation'
import { useOpener } from '@/platform/page'
import { asList, asNumber, asRecord, parseJson } from '@/utils/loose'
import { fetchPersonsOf } from './fetchPersonsOf'
import { PersonMode, openPersonEditor } from './persons'

export type ChooserQueryKey = 'mode' | 'user_id' | 'user_cid' | 'address' | 'user_info'

/** The choice is for the page beneath the sales member page that opened the chooser. */
const PAGES_BACK = 2

export function usePersonChooser(query: Partial<Record<ChooserQueryKey, string>>) {
  const mode = asNumber(query.mode)
  const choosing = mode === PersonMode.choose
  const asStaff = choosing || mode === PersonMode.manage
  const user_id = query.user_cid || query.user_id
  const leaving = useBusy()
  const answer = useOpener()

  const persons = useResource(async () =>
    asStaff ? fetchPersonsOf(user_id) : asList((await apiRequest('familyMemberList')).data),
  )
  // Rows from before would lack somebody who has just been added, and who would then be added again.
  useAppEvent('updatePage', persons.reload)

  async function choose(person: FamilyMember) {
    // A link may have opened the sales member page with nothing beneath it.
    if (!(await (hasPreviousPage(PAGES_BACK) ? goBack(PAGES_BACK) : reLaunch(HOME_PATH)))) return
    const address = asRecord(parseJson(query.address))
    answer('selectMember', {
      user_id: query.user_id ?? '',
      drug_user: person.id,
      address,
      user_info: asRecord(parseJson(query.user_info)),
      drug_user_info: { ...person, address },
    })
  }

  return {
    persons,
    choosing,
    add: () => openPersonEditor({ user_id, mode }),
    edit: ({ id }: FamilyMember) => openPersonEditor(asStaff ? { id, mode: PersonMode.manage, user_id } : { id }),
    choose: (person: FamilyMember) => leaving.run(() => choose(person)),
  }
}
