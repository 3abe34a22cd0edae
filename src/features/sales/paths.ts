/*
 * Holds the addresses of the sales pages and builds two links to pages of other features. Both
 * links put a fixed flag beside the id, `fromShare: 1` for an order and `modeType: 1` for a health
 * table, and that flag asks for the staff's way of seeing the page.
 */
import type { Id } from '@/api/types/common'
import { QUESTIONNAIRE_PATH } from '@/features/archives/shareTable/useTableShare'
import { CUSTOMER_ORDER_PATH } from '@/features/orders/medicineOrders/paths'
import { toPath } from '@/platform/navigation'

/**
 * The leading slash belongs to each path: `page('salesLog')` gives `/pages/salesManage/salesLog`.
 */
const page = (name: string) => `/pages/salesManage/${name}`

/**
 * A key need not match its page's name: `tasks` leads to `custoService/taskLog`, but `taskLog` to
 * `custoService/statusLog`.
 */
export const SalesPath = {
  builder: page('questionnaire'),
  salesLog: page('salesLog'),
  visitors: page('visterLog'),
  serviceCode: page('custoService/qrcode'),
  tasks: page('custoService/taskLog'),
  taskLog: page('custoService/statusLog'),
  team: page('myTeam/index'),
  subAccount: page('editTeamMember'),
  findLeaver: page('resign/searchStaff'),
  handOver: page('resign/connectCustomer'),
  memberCentre: page('member/index'),
  ownMembers: page('member/userList'),
  memberEditor: page('member/edit'),
  shareRecords: page('member/shareRecords'),
  linkPharmacies: page('productLink/components/choosePharmacy'),
  linkPackages: page('productLink/index'),
  linkSharing: page('productLink/components/packageDetails'),
  sharedPackage: page('productLink/components/shareProductDetails'),
  linkOrder: page('productLink/components/confirmOrder'),
  buyerAddress: page('productLink/components/shippingAddress'),
  buyerPerson: page('productLink/components/patientInfo'),
}

/** As staff see it: without the customer's own actions. */
export const viewCustomerOrder = (id?: Id) => toPath(CUSTOMER_ORDER_PATH, { id, fromShare: 1 })

/** Opens a health table in the staff's review mode. */
export const reviewTable = (table_id?: Id) => toPath(QUESTIONNAIRE_PATH, { table_id, modeType: 1 })
