/*
 * Gathers the platform services under one type, so that callers reach them through a single
 * `device` and need not know where the app runs. None of the services is optional, so an
 * implementation has to supply the full set.
 */
import type { AgentConsoleService } from './agentConsole'
import type { AlbumService } from './album'
import type { ClipboardService } from './clipboard'
import type { DocumentService } from './documents'
import type { ImService } from './im'
import type { MerchantTransferService } from './merchantTransfer'
import type { OauthService } from './oauth'
import type { PaymentService } from './payment'
import type { PermissionService } from './permissions'
import type { ShareSheetService } from './shareSheet'
import type { PushService } from './push'
import type { PusherService } from './pusher'
import type { RuntimeService } from './runtime'
import type { ScannerService } from './scanner'
import type { SystemService } from './system'
import type { WebViewService } from './webView'
import type { WechatService } from './wechat'

/** Everything that differs between a phone, a browser and the sandbox. A failed call rejects with a `DeviceError`. */
export interface Device {
  agentConsole: AgentConsoleService
  album: AlbumService
  /**
   * `copyText` takes a resolved write as success and tells the user so; a failed write therefore
   * has to reject.
   */
  clipboard: ClipboardService
  documents: DocumentService
  im: ImService
  merchantTransfer: MerchantTransferService
  oauth: OauthService
  payment: PaymentService
  permissions: PermissionService
  shareSheet: ShareSheetService
  push: PushService
  pusher: PusherService
  runtime: RuntimeService
  scanner: ScannerService
  /**
   * `withWebBase` puts the base path before "/static/" addresses when `origin()` gives a non-empty
   * value.
   */
  system: SystemService
  webView: WebViewService
  wechat: WechatService
}
