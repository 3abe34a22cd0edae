/*
 * Declares the tables for consultations and doctor reservations; neither is given seed rows, so
 * records come from later inserts.
 */
import type { ConsultationRecord, DoctorReservation } from '@/api/types/doctor'
import { defineTable } from '../../core/state'

export interface Consultation extends ConsultationRecord {
  id: number
  user_id: number
  is_used: boolean
}

export const consultations = defineTable<Consultation>()

export const reservations = defineTable<DoctorReservation & { id: number }>()
