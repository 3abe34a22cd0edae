/** Opaque values of the server, passed on unread. */
export interface TransferOrder {
  mchId?: string
  package?: string
  appId?: string
}

export interface MerchantTransferService {
  /** Resolves when the user has confirmed the transfer in WeChat. Without the plugin, the code is "unavailable". */
  requestMerchantTransfer(order: TransferOrder): Promise<void>
}
