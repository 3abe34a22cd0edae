export interface MiniProgramPage {
  /** The mini program's account id ("gh_…"), not its app id. */
  id: string
  path: string
  /** Opened where WeChat cannot show a mini program. */
  webUrl?: string
}

export interface MiniProgramCard extends MiniProgramPage {
  title: string
  imageUrl: string
  /** Opens the mini program's preview edition in place of its release. */
  preview?: boolean
}

export interface WebPageCard {
  link: string
  title: string
  description: string
  imageUrl: string
}

export interface WechatService {
  isInstalled(): boolean
  /** Authorization only: the server exchanges the code for an account. */
  authorize(): Promise<{ code: string }>
  shareMiniProgram(card: MiniProgramCard): Promise<void>
  shareWebPage(card: WebPageCard): Promise<void>
  shareImage(filePath: string): Promise<void>
  /** Rejects with the code "no-wechat" or "no-share-services" when WeChat cannot even be asked. */
  launchMiniProgram(page: MiniProgramPage): Promise<void>
}
