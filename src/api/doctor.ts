import { entry, signed } from './entry'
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
import type { PaymentAnswer } from './types/payment'
import type { CommonDiagnosis, RecipeDecision, SeatDoctor } from './types/workbench'

/** Doctors, their common diagnoses, consultations and prescriptions. */
export const doctorApi = {
  getDoctorList: entry<Partial<PageParams> & { skill_group_id?: Id; search?: string }, DoctorRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/doctor',
    loading: true,
  }),

  getDoctorDetail: entry<{ id: Id }, DoctorRecord>({ method: 'get', url: '/api/v1/mp/manager/doctor/:id' }),

  getDefaultDoctor: signed<NoParams, DoctorRecord>('get /api/v1/mp/manager/marketing/doctor/default'),

  getDoctorToken: entry<{ seatID: string }, SeatDoctor>({
    method: 'get',
    url: '/api/v1/mp/manager/doctor/7moor/:seatID',
  }),

  addDoctorReservation: signed<DoctorReservation>('post /items/reserve', { cms: true }),

  getCommonDiagnostic: signed<{ doctor_id: Id }, CommonDiagnosis[]>(
    'get /api/v1/mp/manager/common_diagnose/:doctor_id',
  ),

  createCommonDiagnostic: signed<{ doctor_id: Id; value: string }>(
    'post /api/v1/mp/manager/common_diagnose/:doctor_id',
  ),

  deleteCommonDiagnostic: signed<{ doctor_id: Id; id: Id }>('delete /api/v1/mp/manager/common_diagnose/:doctor_id/:id'),

  createConsultingRecord: signed<{ family_member_id: Id; doctor_id: Id }, ConsultationRecord>(
    'post /api/v1/mp/manager/consultation_record',
  ),

  getConsultingRecordDetail: signed<{ id: Id; t?: number }, ConsultationRecord>(
    'get /api/v1/mp/manager/consultation_record/:id',
  ),

  useConsultingRecord: signed<{ id: Id }>('put /api/v1/mp/manager/consultation_record/:id'),

  payConsultingRecord: signed<{ id: Id; method: 'app_wechat' }, PaymentAnswer>(
    'post /api/v1/mp/manager/consultation_record/pay/:id',
  ),

  getRecipeList: signed<PageParams & { family_member_id?: Id }, RecipeListRow[]>('get /api/v1/mp/user/recipe', {
    loading: true,
  }),

  getRecipe: signed<{ id: Id }, RecipeRecord>('get /api/v1/mp/user/recipe/:id'),

  createdRecipe: signed<RecipeRequest | ArchiveRecipeRequest | OrderRecipeRequest, RecipeRecord>(
    'post /api/v1/mp/user/recipe',
  ),

  createPrescription: signed<OrderRecipeRequest, RecipeRecord>('post /api/v1/mp/user/recipe'),

  setRecipe: signed<RecipeDecision, { order_id?: Id }>('put /api/v1/mp/user/recipe/:id'),
}
