import { asRecord, firstText } from '@/utils/loose'

export class DeviceError extends Error {
  constructor(
    message: string,
    readonly code?: number | string,
  ) {
    super(message)
    this.name = 'DeviceError'
  }

  /** The user backed out, which is nothing to report. */
  get cancelled() {
    return /cancel|取消/i.test(this.message)
  }

  /** Brings the failure records of the framework and the native plugins into one form. */
  static from(failure: unknown) {
    if (failure instanceof DeviceError) return failure
    const { errMsg, message, errCode, code = errCode } = asRecord(failure)
    const known = typeof code === 'number' || typeof code === 'string'
    return new DeviceError(firstText(errMsg, message, failure) || '操作失败', known ? code : undefined)
  }
}
