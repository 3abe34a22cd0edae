import type { Id } from '@/api/types/common'
import type { FamilyMember, MedicationUser } from '@/api/types/family'
import { apiRequest, type ApiCallOptions } from '@/common/request'
import { toPath } from '@/platform/navigation'
import { ageOf } from '@/utils/age'
import { sameId } from '@/utils/loose'
import { WizardPath } from '../paths'

export const withAge = <Person extends Partial<FamilyMember>>(person: Person) => ({
  ...person,
  age: ageOf(person, ['birth_date', 'id_card']),
})

export const isComplete = ({ sex, age }: FamilyMember) => Boolean(sex) && age !== undefined

/** A whole new record, so that nothing of the person chosen before can remain. */
export const asMedicationUser = (person: FamilyMember): MedicationUser => ({
  is_manual: false,
  family_member_id: person.id,
  ...withAge(person),
  gender: person.sex,
})

/** A person's record as it is now. */
export const fetchPerson = async (id?: Id, options?: ApiCallOptions) =>
  id ? (await apiRequest('medicationPersonnelDetail', { id, ...options })).data : undefined

interface ChooserQuery {
  userId?: Id
  name?: string
  phone?: string
  hasRX: boolean
}

/**
 * Lists a customer's persons, and takes the one that staff choose. An allergy that they add to the `current` one there is
 * taken over too, even if they do not choose again.
 */
export const openPersonChooser = (
  query: ChooserQuery,
  current: () => Id | undefined,
  take: (person: FamilyMember) => unknown,
) =>
  toPath(
    WizardPath.persons,
    { ...query, userId: query.userId || undefined, mode: 'select' },
    {
      answers: {
        selectDrugUser: take,
        updateDrugUsers: (persons) => persons.filter(({ id }) => sameId(id, current())).forEach(take),
      },
    },
  )
