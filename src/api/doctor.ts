import { entry } from './entry'
import type { Id, PageParams } from './types/common'
import type { DoctorRecord, RecipeRecord } from './types/doctor'

/** Doctors, their common diagnoses, consultations and prescriptions. */
export const doctorApi = {
  getDoctorList: entry<Partial<PageParams> & { skill_group_id?: Id }, DoctorRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/doctor',
    loading: true,
  }),

  getDoctorDetail: entry<{ id: Id }, DoctorRecord>({ method: 'get', url: '/api/v1/mp/manager/doctor/:id' }),

  getDefaultDoctor: entry({ method: 'get', url: '/api/v1/mp/manager/marketing/doctor/default', requireAuth: true }),

  getDoctorToken: entry({ method: 'get', url: '/api/v1/mp/manager/doctor/7moor/:seatID' }),

  addDoctorReservation: entry({ method: 'post', url: '/items/reserve', requireAuth: true, cms: true }),

  getCommonDiagnostic: entry({
    method: 'get',
    url: '/api/v1/mp/manager/common_diagnose/:doctor_id',
    requireAuth: true,
  }),

  createCommonDiagnostic: entry({
    method: 'post',
    url: '/api/v1/mp/manager/common_diagnose/:doctor_id',
    requireAuth: true,
  }),

  deleteCommonDiagnostic: entry({
    method: 'delete',
    url: '/api/v1/mp/manager/common_diagnose/:doctor_id/:id',
    requireAuth: true,
  }),

  createConsultingRecord: entry({ method: 'post', url: '/api/v1/mp/manager/consultation_record', requireAuth: true }),

  getConsultingRecordDetail: entry({
    method: 'get',
    url: '/api/v1/mp/manager/consultation_record/:id',
    requireAuth: true,
  }),

  useConsultingRecord: entry({ method: 'put', url: '/api/v1/mp/manager/consultation_record/:id', requireAuth: true }),

  payConsultingRecord: entry({
    method: 'post',
    url: '/api/v1/mp/manager/consultation_record/pay/:id',
    requireAuth: true,
  }),

  getRecipeList: entry({ method: 'get', url: '/api/v1/mp/user/recipe', requireAuth: true, loading: true }),

  getRecipe: entry<{ id: Id }, RecipeRecord>({ method: 'get', url: '/api/v1/mp/user/recipe/:id', requireAuth: true }),

  createdRecipe: entry({ method: 'post', url: '/api/v1/mp/user/recipe', requireAuth: true }),

  createPrescription: entry({ method: 'post', url: '/api/v1/mp/user/recipe', requireAuth: true }),

  setRecipe: entry({ method: 'put', url: '/api/v1/mp/user/recipe/:id', requireAuth: true }),
}
