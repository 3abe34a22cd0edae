export interface SceneMapping {
  /** A page path without a leading "/", with its query. */
  value: string
  /** Make a new code even if this value has one. */
  is_new?: boolean
  /** Hours; 0 means never. */
  expire?: number
}

export type CodePicture = string | { image?: string; url?: string; qrcode?: string; data?: CodePicture }

export interface ShortLinkParams {
  path: string
  query: string
  expire_type?: number
  expire_time?: number
}

/** The ids of a pharmacy's mini program, under each name that the server uses for them. */
export interface MiniProgramRecord {
  org_id?: string
  origin_id?: string
  withdraw_org_id?: string
  app_id?: string
  appid?: string
  data?: MiniProgramRecord
}

/** The addresses of the pages that shared links lead to. */
export interface LiveDomains {
  /** The landing page that wakes or installs the app. */
  app_domain?: string
  auth_domain?: string
  feishu_domain?: string
}
