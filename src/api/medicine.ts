import { entry, signed } from './entry'
import type { Id, NoParams, PageParams } from './types/common'
import type {
  Category,
  MedicineDetailRecord,
  MedicineListParams,
  MedicineQuote,
  MedicineQuoteDetail,
  ProductRow,
  QuoteListParams,
  QuoteRecord,
  QuoteRequest,
  SortParams,
} from './types/medicine'
import type { QuoteWithMedicine } from './types/workbench'

/** Medicines, their categories and the quotes at which pharmacies sell them. */
export const medicineApi = {
  getCategorysFirst: entry<NoParams, Category[]>({ method: 'get', url: '/items/category', cms: true }),

  getCategorysSecond: entry<NoParams, Category[]>({ method: 'get', url: '/items/sub_category', cms: true }),

  // Path not confirmed with the server yet.
  getLeftCategory: entry({ method: 'get', url: '/api/v1/mp/cms/items/category' }),

  getMedicineC3: entry<MedicineListParams, ProductRow[]>({
    method: 'get',
    url: '/api/v1/mp/cms/medicines',
    loading: true,
  }),

  getMedicineDetail: entry<{ medicine_id: Id; width?: number }, MedicineDetailRecord[]>({
    method: 'get',
    url: '/api/v1/mp/cms/items/product',
    isAuth: true,
  }),

  getMedicineDetail2: entry<{ medicine_id: Id }, MedicineDetailRecord[]>({
    method: 'get',
    url: '/api/v1/mp/cms/items/product',
    isAuth: true,
  }),

  getMedicineQuote: entry<SortParams & { medicine_id: Id; page_size?: number }, MedicineQuote[]>({
    method: 'get',
    url: '/api/v1/mp/cms/items/quote',
    loading: true,
  }),

  getMedicineQuoteDetail: entry<{ id: Id }, MedicineQuoteDetail>({
    method: 'get',
    url: '/items/quote/:id?fields=pharmacy_id.skill_group_id.*,*',
    cms: true,
  }),

  getQuoteMedicine: entry<QuoteListParams & { pharmacy_id: Id }, QuoteRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/pharmacy/:pharmacy_id/quote',
    isAuth: true,
  }),

  getStoreQuoteList: entry<QuoteListParams & { pharmacyId: Id }, QuoteRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/pharmacy/:pharmacyId/quote',
    loading: true,
  }),

  getMedicineListByPharmacy: signed<PageParams & { pharmacy_id: Id; search: string }, QuoteWithMedicine[]>(
    'get /api/v1/mp/manager/pharmacy/:pharmacy_id/quote',
  ),

  getSpecifiedQuote: signed<{ pharmacy_id: Id; quote_id: Id }, QuoteRecord>(
    'get /api/v1/mp/manager/pharmacy/:pharmacy_id/quote/:quote_id',
  ),

  getMeStoreMedicineDetail: signed<{ pharmacy_id: Id; quote_id: Id }, QuoteRecord>(
    'get /api/v1/mp/manager/pharmacy/:pharmacy_id/quote/:quote_id',
  ),

  getQuoteDetails: signed<PageParams & { ids: string }, QuoteWithMedicine[]>(
    'get /api/v1/mp/manager/pharmacy/quote/ids',
  ),

  getStoreProductList: signed<PageParams & { pharmacy_id: Id; search?: string; search_field?: string }, ProductRow[]>(
    'get /api/v1/mp/manager/pharmacy/:pharmacy_id/product',
    { loading: true },
  ),

  addQuoteMedicine: signed<QuoteRequest>('post /api/v1/mp/manager/pharmacy/:pharmacy_id/quote'),

  editQuoteMedicine: signed<QuoteRequest>('put /api/v1/mp/manager/pharmacy/:pharmacy_id/quote/:quote_id'),
}
