import type { Id } from './common'
import type { FamilyMember } from './family'

/** A health archive: built by staff for a medication person, reviewed by a doctor and shared with the customer. */
export interface ArchiveRecord {
  id: Id
  code?: string
  date_created?: string
  /** The doctor's advice. */
  opinion?: string
  review_doctor_name?: string
  hospital?: string
  sharer_id?: Id
  sharer_name?: string
  family_member?: FamilyMember | null
  /** The sign data: a list of `SignQuestion` as JSON text. */
  health_json?: string
  /** The health information form: a list of `HealthQuestion` as JSON text. */
  info_json?: string
}

/** A prescription as the customer's health record lists it. */
export interface RecipeListRow {
  id: Id
  /** Missing once the person has been deleted. */
  family_member?: FamilyMember | null
  date_created?: string
  /** "pending", "approved" or "rejected". */
  status?: string
  diagnosis?: string
  recipe_image?: string
}
