/*
 * Reads the build's environment values once, while the module loads, and gathers them in one
 * constant object. Three helpers clean what comes in: `text` yields a trimmed string, `address`
 * builds on it for web addresses, and `socket` builds on `address` for WebSocket ones. A variable
 * that is not set therefore ends as an empty string and not as `undefined`, and nothing here
 * throws for it. `text` and `socket` are constants, so they must stand above the object, whose
 * values call them at once. The device's origin is asked for in that same moment, but only for a
 * value that begins with "/".
 */
import { device } from '@/platform/device'

/**
 * Anything but a string, such as the `undefined` of an unset variable, becomes ''; ' abc ' becomes
 * 'abc'. It takes a single parameter, so it can be handed straight to `map`, which also passes an
 * index.
 */
const text = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

/** On the web, an address that begins with "/" lies on the page's own origin. */
function address(value: unknown) {
  // Trimmed before the tests below, since a blank in front would hide the leading "/" and one
  // behind would hide the trailing one.
  const given = text(value)
  // The origin goes in front first and one trailing slash comes off last, so "/api/" becomes the
  // origin plus "/api", and a lone "/" becomes the bare origin. Without that slash, a path that
  // starts with "/" can be appended without doubling it. An empty value does not start with "/"
  // and stays empty, so an unset address is not mistaken for the origin.
  return (given.startsWith('/') ? device.system.origin() + given : given).replace(/\/$/, '')
}

/**
 * Only the first four letters are replaced, so "http:" turns into "ws:" and "https:" into "wss:",
 * which keeps an encrypted address encrypted. The pattern is anchored, so "http" further on in the
 * address stays, and an address that already starts with "ws" passes unchanged. A value such as
 * "/im" has its origin by then, and so follows the scheme of the page.
 */
const socket = (value: unknown) => address(value).replace(/^http/, 'ws')

/** The settings of the build; `.env` explains each. */
export const settings = {
  appName: text(import.meta.env.VITE_APP_NAME),

  restBase: address(import.meta.env.VITE_REST_BASE),
  cmsBase: address(import.meta.env.VITE_CMS_BASE),
  imUrls: {
    1: socket(import.meta.env.VITE_IM_URL_1),
    2: socket(import.meta.env.VITE_IM_URL_2),
    3: socket(import.meta.env.VITE_IM_URL_3),
  },
  testRestBase: address(import.meta.env.VITE_TEST_REST_BASE),
  testCmsBase: address(import.meta.env.VITE_TEST_CMS_BASE),
  testImUrl: socket(import.meta.env.VITE_TEST_IM_URL),
  devRestBase: address(import.meta.env.VITE_DEV_REST_BASE),

  webDomain: text(import.meta.env.VITE_WEB_DOMAIN),
  androidPackage: text(import.meta.env.VITE_ANDROID_PACKAGE),
  appMarketHost: text(import.meta.env.VITE_APP_MARKET_HOST),
  appStoreHost: text(import.meta.env.VITE_APP_STORE_HOST),
  appStoreId: text(import.meta.env.VITE_APP_STORE_ID),
  appGalleryHost: text(import.meta.env.VITE_APP_GALLERY_HOST),
  harmonyBundle: text(import.meta.env.VITE_HARMONY_BUNDLE),

  legalSites: {
    qh: address(import.meta.env.VITE_LEGAL_SITE_QH),
    wcm: address(import.meta.env.VITE_LEGAL_SITE_WCM),
    mt: address(import.meta.env.VITE_LEGAL_SITE_MT),
  },

  operator: {
    company: text(import.meta.env.VITE_OPERATOR_COMPANY),
    address: text(import.meta.env.VITE_OPERATOR_ADDRESS),
    phone: text(import.meta.env.VITE_OPERATOR_PHONE),
    email: text(import.meta.env.VITE_OPERATOR_EMAIL),
    court: text(import.meta.env.VITE_OPERATOR_COURT),
  },

  appleClientId: text(import.meta.env.VITE_APPLE_CLIENT_ID),
  huaweiClientId: text(import.meta.env.VITE_HUAWEI_CLIENT_ID),

  wechatAppId: text(import.meta.env.VITE_WECHAT_APP_ID),

  // Uploads and sharing
  ossEndpoint: address(import.meta.env.VITE_OSS_ENDPOINT),
  ossDomain: text(import.meta.env.VITE_OSS_DOMAIN),
  ownDomain: text(import.meta.env.VITE_OWN_DOMAIN),
  proofsFolder: text(import.meta.env.VITE_FOLDER_PROOFS),
  licencesFolder: text(import.meta.env.VITE_FOLDER_LICENCES),
  afterSaleFolder: text(import.meta.env.VITE_FOLDER_AFTER_SALE),
  miniProgramId: text(import.meta.env.VITE_MINI_PROGRAM_ID),
  webFront: address(import.meta.env.VITE_WEB_FRONT),
  shareTablePicture: text(import.meta.env.VITE_SHARE_TABLE_PICTURE),

  sales: {
    invitationPicture: text(import.meta.env.VITE_MEMBER_INVITATION_PICTURE),
    bindingPicture: text(import.meta.env.VITE_TRAINEE_BINDING_PICTURE),
    orderMiniProgramId: text(import.meta.env.VITE_ORDER_MINI_PROGRAM_ID),
    productLinkWebPage: address(import.meta.env.VITE_PRODUCT_LINK_WEB_PAGE),
    sellerName: text(import.meta.env.VITE_PRODUCT_LINK_SELLER),
    drugManuals: text(import.meta.env.VITE_PRODUCT_LINK_MANUALS),
    qualificationPictures: text(import.meta.env.VITE_PRODUCT_LINK_QUALIFICATIONS),
  },

  rtcAppId: text(import.meta.env.VITE_RTC_APP_ID),

  courses: {
    approvalNumber: text(import.meta.env.VITE_COURSE_APPROVAL_NUMBER),
    licenceNumber: text(import.meta.env.VITE_COURSE_LICENCE_NUMBER),
    licencePicture: text(import.meta.env.VITE_COURSE_LICENCE_PICTURE),
  },

  webChat: {
    site: address(import.meta.env.VITE_WEB_CHAT_SITE),
    accessIds: {
      private: text(import.meta.env.VITE_WEB_CHAT_ACCESS_PRIVATE),
      service: text(import.meta.env.VITE_WEB_CHAT_ACCESS_SERVICE),
      prescription: text(import.meta.env.VITE_WEB_CHAT_ACCESS_PRESCRIPTION),
    },
    serviceGroup: text(import.meta.env.VITE_WEB_CHAT_GROUP_SERVICE),
    doctorGroup: text(import.meta.env.VITE_WEB_CHAT_GROUP_DOCTOR),
    cardPictures: {
      member: text(import.meta.env.VITE_WEB_CHAT_PICTURE_MEMBER),
      archiveForm: text(import.meta.env.VITE_WEB_CHAT_PICTURE_ARCHIVE_FORM),
      consultation: text(import.meta.env.VITE_WEB_CHAT_PICTURE_CONSULTATION),
      paidConsultation: text(import.meta.env.VITE_WEB_CHAT_PICTURE_PAID_CONSULTATION),
    },
  },

  agentConsoleOrigin: address(import.meta.env.VITE_AGENT_CONSOLE_ORIGIN),
  callEnabledDoctorIds: text(import.meta.env.VITE_CALL_ENABLED_DOCTOR_IDS)
    .split(',')
    .map(text),
  prescriptionsFolder: text(import.meta.env.VITE_FOLDER_PRESCRIPTIONS),
  agentCardPictures: {
    form: {
      approved: text(import.meta.env.VITE_CARD_PICTURE_FORM_APPROVED),
      rejected: text(import.meta.env.VITE_CARD_PICTURE_FORM_REJECTED),
    },
    archive: {
      approved: text(import.meta.env.VITE_CARD_PICTURE_ARCHIVE_APPROVED),
      rejected: text(import.meta.env.VITE_CARD_PICTURE_ARCHIVE_REJECTED),
    },
    recipe: {
      approved: text(import.meta.env.VITE_CARD_PICTURE_RECIPE_APPROVED),
      rejected: text(import.meta.env.VITE_CARD_PICTURE_RECIPE_REJECTED),
    },
    call: text(import.meta.env.VITE_CARD_PICTURE_CALL),
  },
} as const
