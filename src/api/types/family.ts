import type { Id } from './common'

/** A medication person. */
export interface FamilyMember {
  id: Id
  name: string
  id_card?: string
  age?: number
  sex?: string
  phone?: string
  /** 0 self, 1 family, 2 relative, 3 friend. */
  relation?: number
  /** "completed" once the identity is verified. */
  status?: string
  is_default?: boolean
  /** Seconds since the epoch. */
  birth_date?: number
  /** A list of `HealthQuestion` as JSON text. */
  health_json?: string
}
