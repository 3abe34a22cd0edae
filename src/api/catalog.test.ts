/// <reference types="vite/client" />
import { describe, expect, it } from 'vitest'
import { apiCatalog, isApiName } from './catalog'
import type { ApiDefinition } from './entry'

const entries = Object.values(apiCatalog)

/**
 * Line breaks and grouping are free, as the test splits on whitespace and sorts both sides. An
 * entry with neither `requireAuth` nor `isAuth` has to be named here, or the sign-in test fails.
 */
const OPEN_TO_GUESTS = `
  getSmsCode verifyCode verifyCode2 captcha verifyCaptcha getCaptchaV2 postCaptchaV2
  userLogin externalLogin applogin adminlogin getRedirectOauth2Link getOuath2 getJsApiTicket getSettledToken
  loginDisplay getPrivacyPolicyAndUserAgreement checkApp postTest getProvince getLicense

  getHomePage getHomePageBanner getHomePageKingkong getHomePageKnowledgeCategoryList
  getHomePagePopularScienceListByCategoryId getHomePageLectureHallListByCategoryId popularScienceCommonLive
  getKnowledgeCategoryList getKnowledgeList getKnowledgeDetail

  getCategorys getCategorysFirst getCategorysSecond getLeftCategory
  getMedicineC3 getMedicineQuote getMedicineQuoteDetail getStoreQuoteList

  getDoctorList getDoctorDetail getDoctorToken getAHistoryList getBHistoryList getCHistoryList
  getColumPerDetail postColumPer appCustomerLiveList getEncryptUser QrCodeGet getSharePoster
`

describe('apiCatalog', () => {
  it('holds every name of every area file exactly once', () => {
    // The glob also loads `catalog.ts` and the helper modules. Only exports whose name ends in
    // `Api` count as areas, which leaves `apiCatalog` itself out.
    const files = import.meta.glob<Record<string, object>>(['./*.ts', '!./*.test.ts'], { eager: true })
    const areaNames = Object.values(files)
      .flatMap((file) => Object.entries(file))
      .filter(([exportName]) => exportName.endsWith('Api'))
      .flatMap(([, area]) => Object.keys(area))

    // Catches both an area missing from the catalog and a name used twice. If two areas define the
    // same name, `areaNames` holds it twice but the merged object only once, so the lists differ.
    expect(areaNames.sort()).toEqual(Object.keys(apiCatalog).sort())
  })

  it('asks for a sign-in everywhere else than here', () => {
    // `isAuth` counts as asking for a sign-in here, just like `requireAuth`, though the entries
    // keep the two flags apart.
    const open = Object.entries<ApiDefinition>(apiCatalog).filter(([, entry]) => !entry.requireAuth && !entry.isAuth)
    expect(open.map(([name]) => name).sort()).toEqual(OPEN_TO_GUESTS.trim().split(/\s+/).sort())
  })

  it('keeps each path under the prefix of its base', () => {
    // Entries marked `cms` must start with `/items/` or be exactly `/auth/login`; the others must
    // start with `/api/v1/`.
    for (const { url, cms } of entries) expect(url).toMatch(cms ? /^\/(items\/|auth\/login$)/ : /^\/api\/v1\//)
  })

  // Samples of the different shapes: an upload, a CMS path, the same URL with and without
  // `isAuth`, extra options, and a path parameter.
  it.each([
    ['upLoadFile', { method: 'upload', url: '/api/v1/mp/manager/upload/', requireAuth: true }],
    ['wukongRefreshToken', { method: 'post', url: '/api/v1/im/wukong/refresh_token', requireAuth: true }],
    ['getAHistoryList', { method: 'get', url: '/items/allergy_history', cms: true }],
    ['userLogin', { method: 'post', url: '/api/v1/mp/user/login' }],
    ['appUserLogin', { method: 'post', url: '/api/v1/mp/user/login', isAuth: true }],
    ['getComboList', { method: 'get', url: '/api/v1/mp/manager/quote_set', requireAuth: true, loading: true }],
    [
      'getPharmacyCustomerService',
      { method: 'get', url: '/api/v1/admin/pharmacy/:pharmacy_id/customer_service', requireAuth: true },
    ],
  ] as const)('defines %s', (name, definition) => {
    expect(apiCatalog[name]).toEqual(definition)
  })
})

describe('isApiName', () => {
  // The array case matters because a property lookup would turn `['getOrderDetail']` into the
  // string `getOrderDetail` and find it.
  it.each([
    ['getOrderDetail', true],
    ['authRefresh', false],
    ['constructor', false],
    [['getOrderDetail'], false],
    [undefined, false],
  ])('answers %j with %j', (value, expected) => expect(isApiName(value)).toBe(expected))
})
