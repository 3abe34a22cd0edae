/**
 * Holds the routes of the pages around archives and ordering for trainees, built on one common
 * directory and handed to `toPath`.
 */
const SUB_PAGES = '/pages/live/files/studentList/sub_pages'

/**
 * Callers use the keys; the strings are page addresses, so a spelling like `acrchivePackage` must
 * match the page letter for letter.
 */
export const WizardPath = {
  pharmacy: `${SUB_PAGES}/pharmacy`,
  package: `${SUB_PAGES}/combo`,
  doctor: `${SUB_PAGES}/chooseDoctor`,
  recipient: `${SUB_PAGES}/userInformation`,
  persons: `${SUB_PAGES}/drugUserList`,
  person: `${SUB_PAGES}/medicationUserInformation`,
  packageShare: `${SUB_PAGES}/comboShare`,
  noProducts: `${SUB_PAGES}/noProductFiling`,
  customise: `${SUB_PAGES}/customizedPackage`,
  changePackage: `${SUB_PAGES}/modifyPackage`,
  products: `${SUB_PAGES}/selectProduct`,
  cart: `${SUB_PAGES}/shoppingCart`,
  orderOnBehalf: `${SUB_PAGES}/placeOrderBehalf`,
  trainees: `${SUB_PAGES}/traineeList`,
  archives: `${SUB_PAGES}/archiveRecords`,
  archiveForm: `${SUB_PAGES}/acrchivePackage`,
} as const
