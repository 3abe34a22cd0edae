/*
 * Checks a manager's action on a row, sends it to the server and reports the outcome as a toast.
 * Both public actions go through `submit`, which turns a failed request into text, so they branch
 * on a string and need no catch. Afterwards a live action reloads the live list, while a shelf
 * change is written into the package rows already there.
 */
import type { LiveProductKey } from '@/api/types/liveProduct'
import { failureText } from '@/utils/failure'
import { asNumber } from '@/utils/loose'
import { toast } from '../../shared/feedback'
import { liveAppRequest } from '../bridge'
import type { RoomState } from '../room/state'
import type { ManageLists } from './lists'
import type { LiveRowAction, ManageListRow } from './manageRow'

type Send = (key: LiveProductKey & { noMessage: true }) => Promise<unknown>

const setOnline =
  (is_online: boolean): Send =>
  (key) =>
    liveAppRequest('patchMallProductLiveOnline', { ...key, is_online })
const setOnScreen =
  (on_screen: boolean): Send =>
  (key) =>
    liveAppRequest('patchMallProductLiveScreen', { ...key, on_screen })

/**
 * The type demands an entry for each `LiveRowAction`, so a new action does not compile until it
 * has a request and a text here.
 */
const LIVE_ACTIONS: Record<LiveRowAction, { send: Send; doneText: string }> = {
  online: { send: setOnline(true), doneText: '已上架' },
  offline: { send: setOnline(false), doneText: '已下架' },
  'screen-on': { send: setOnScreen(true), doneText: '已上屏' },
  'screen-off': { send: setOnScreen(false), doneText: '已下屏' },
  pin: { send: (key) => liveAppRequest('postMallProductLiveTop', key), doneText: '已置顶' },
}

/** What a manager does to a row. The card learns of it like everybody's: from the server's notice to the room. */
export function createRowActions(room: RoomState, lists: ManageLists, isOnScreen: (row: ManageListRow) => boolean) {
  // Row keys of shelf changes that the server has not answered yet.
  const onTheirWay = new Set<string>()

  /** Resolves with the text of what went wrong, or with "" once the server has done it. */
  async function submit(row: ManageListRow, send: Send) {
    const product_id = asNumber(row.id)
    if (!room.liveId) return '缺少直播信息'
    // An id that is not a number is caught here too.
    if (product_id <= 0) return '缺少商品信息'

    return send({ live_id: room.liveId, product_id, noMessage: true }).then(
      () => '',
      (error) => failureText(error, '操作失败'),
    )
  }

  async function runLiveAction(action: LiveRowAction, row: ManageListRow) {
    // These refusals come before the request, so nothing is sent and the list is left as it is.
    if (action === 'screen-on' && row.hide_price) return toast('请先上架')
    if (action === 'offline' && isOnScreen(row)) return toast('该商品正在上屏，请先下屏后再下架')

    const { send, doneText } = LIVE_ACTIONS[action]
    const failure = await submit(row, send)
    if (failure) return toast(failure)
    await lists.live.load()
    toast(doneText)
  }

  async function submitPackageShelfToggle(row: ManageListRow) {
    if (row.is_bind_live && isOnScreen(row)) return toast('该商品正在上屏，请先下屏后再移除')
    if (onTheirWay.has(row.rowKey)) return

    // The target comes from the row as it was tapped, so the request, the local update and the
    // toast agree even if the list changes while waiting.
    const is_bind_live = !row.is_bind_live
    const action = is_bind_live ? 'on' : 'off'
    // Added before the first await, so a second tap already finds the key.
    onTheirWay.add(row.rowKey)
    const failure = await submit(row, (key) => liveAppRequest('postMallProductLiveShelf', { ...key, action }))
    // Released before the failure is looked at; otherwise a refused row could not be tried again.
    onTheirWay.delete(row.rowKey)
    if (failure) return toast(failure)

    // Find the row by its key, since the list may have been reloaded meanwhile.
    lists.package.rows = lists.package.rows.map((it) => (it.rowKey === row.rowKey ? { ...it, is_bind_live } : it))
    toast(is_bind_live ? '已导入' : '已移除')
  }

  return { runLiveAction, submitPackageShelfToggle }
}
