/**
 * Page paths with a leading slash, to which callers add queries.
 */
export const MEDICINE_DETAIL_PATH = '/pages/index/productDetail/index'
export const PACKAGE_DETAIL_PATH = '/pages/index/comboDetail/index'
export const PRODUCT_LIST_PATH = '/pages/index/productList/index'
