export interface PushBindRequest {
  reg_id: string
  user: string
  type: 'wechat_user' | 'phone_user'
}

export interface UpdateCheckAnswer {
  need_update: boolean
  /** The user may not put the update off. */
  mandatory_update: boolean
  /** A check that the user did not ask for shows the dialog too. */
  update_tips: boolean
  version: string
  update_content_list: string[] | null
  /** The full installation package; without one the store's page is opened. */
  download_url: string
  hot_update: boolean
  hot_update_pkg_url: string
}

export interface DownloadSetting {
  /** "market" sends an iPhone through the landing page. */
  method?: string
  share_platforms?: string[] | null
  video_url?: string | { url?: string }
  video_cover?: string | { url?: string }
}

/** By app store. */
export type AppDownloadConfig = Record<string, DownloadSetting>
