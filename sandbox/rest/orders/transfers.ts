/*
 * Holds back what a withdrawal sets off until its acceptance is reported. `prepareTransfer` files
 * the callback under a fresh UUID, which the control takes to run and then remove it.
 */
import { randomUUID } from 'node:crypto'
import type { RedPacketWithdrawTicket } from '@/api/types/withdrawal'
import { control } from '../../core/controls'
import { defineState } from '../../core/state'

const unconfirmed = defineState(() => new Map<string, () => unknown>())

/** What a withdrawal's handler answers; `onConfirmed` runs once the user has accepted the money in WeChat. */
export function prepareTransfer(onConfirmed: () => unknown): RedPacketWithdrawTicket {
  const package_info = randomUUID()
  unconfirmed().set(package_info, onConfirmed)
  return { mch_id: '1900000109', appid: 'wx5a4d0000000000a1', package_info }
}

control(
  'confirm-transfer',
  'Tell the server, as WeChat does, that a transfer was accepted',
  { package: 'the package_info of a withdrawal' },
  (transfer: { package: string }) => {
    // The entry is deleted after the callback, so one that throws can be confirmed again.
    unconfirmed().get(transfer.package)?.()
    return unconfirmed().delete(transfer.package)
  },
)
