import { entry } from './entry'
import type { RecipeListRow } from './types/archive'
import type { Id, NoParams, PageParams } from './types/common'
import type {
  ArchiveRecipeRequest,
  ConsultationRecord,
  DoctorRecord,
  DoctorReservation,
  OrderRecipeRequest,
  RecipeRecord,
  RecipeRequest,
} from './types/doctor'
import type { PaymentAnswer, WechatPayMethod } from './types/payment'
import type { CommonDiagnosis, RecipeDecision, SeatDoctor } from './types/workbench'

/** Doctors, their common diagnoses, consultations and prescriptions. */
export const doctorApi = {
  getDoctorList: entry<Partial<PageParams> & { skill_group_id?: Id; search?: string }, DoctorRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/doctor',
    loading: true,
  }),

  getDoctorDetail: entry<{ id: Id }, DoctorRecord>({ method: 'get', url: '/api/v1/mp/manager/doctor/:id' }),

  getDefaultDoctor: entry<NoParams, DoctorRecord>({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/doctor/default',
    requireAuth: true,
  }),

  getDoctorToken: entry<{ seatID: string }, SeatDoctor>({
    method: 'get',
    url: '/api/v1/mp/manager/doctor/7moor/:seatID',
  }),

  addDoctorReservation: entry<DoctorReservation>({
    method: 'post',
    url: '/items/reserve',
    requireAuth: true,
    cms: true,
  }),

  getCommonDiagnostic: entry<{ doctor_id: Id }, CommonDiagnosis[]>({
    method: 'get',
    url: '/api/v1/mp/manager/common_diagnose/:doctor_id',
    requireAuth: true,
  }),

  createCommonDiagnostic: entry<{ doctor_id: Id; value: string }>({
    method: 'post',
    url: '/api/v1/mp/manager/common_diagnose/:doctor_id',
    requireAuth: true,
  }),

  deleteCommonDiagnostic: entry<{ doctor_id: Id; id: Id }>({
    method: 'delete',
    url: '/api/v1/mp/manager/common_diagnose/:doctor_id/:id',
    requireAuth: true,
  }),

  createConsultingRecord: entry<{ family_member_id: Id; doctor_id: Id }, ConsultationRecord>({
    method: 'post',
    url: '/api/v1/mp/manager/consultation_record',
    requireAuth: true,
  }),

  getConsultingRecordDetail: entry<{ id: Id; t?: number }, ConsultationRecord>({
    method: 'get',
    url: '/api/v1/mp/manager/consultation_record/:id',
    requireAuth: true,
  }),

  useConsultingRecord: entry<{ id: Id }>({
    method: 'put',
    url: '/api/v1/mp/manager/consultation_record/:id',
    requireAuth: true,
  }),

  payConsultingRecord: entry<{ id: Id; method: WechatPayMethod }, PaymentAnswer>({
    method: 'post',
    url: '/api/v1/mp/manager/consultation_record/pay/:id',
    requireAuth: true,
  }),

  getRecipeList: entry<PageParams & { family_member_id?: Id }, RecipeListRow[]>({
    method: 'get',
    url: '/api/v1/mp/user/recipe',
    requireAuth: true,
    loading: true,
  }),

  getRecipe: entry<{ id: Id }, RecipeRecord>({ method: 'get', url: '/api/v1/mp/user/recipe/:id', requireAuth: true }),

  createdRecipe: entry<RecipeRequest | ArchiveRecipeRequest | OrderRecipeRequest, RecipeRecord>({
    method: 'post',
    url: '/api/v1/mp/user/recipe',
    requireAuth: true,
  }),

  createPrescription: entry<OrderRecipeRequest, RecipeRecord>({
    method: 'post',
    url: '/api/v1/mp/user/recipe',
    requireAuth: true,
  }),

  setRecipe: entry<RecipeDecision, { order_id?: Id }>({
    method: 'put',
    url: '/api/v1/mp/user/recipe/:id',
    requireAuth: true,
  }),
}
