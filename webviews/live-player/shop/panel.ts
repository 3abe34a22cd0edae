/*
 * Holds the panel's state and passes a tap on a row to navigation or to the manager's actions. One
 * `mode` selects the list that is loaded, the buttons that are offered and the refresh signals
 * that matter. Whether a row is on screen is worked out from the card and the live list together,
 * and both the buttons and the actions use that answer.
 */
import { computed, shallowReactive } from 'vue'
import type { LiveChatRow } from '@/api/types/liveChat'
import { firstText } from '@/utils/loose'
import type { ProductCard } from './card'
import type { LiveProductShopContext } from './context'
import { createManageLists } from './lists'
import { liveButtons, shelfButtons, viewerButtons } from './manageRow'
import type { ManageListAction, ManageListPanelMode, ManageListRow } from './manageRow'
import { grabProduct, navigateCivilianProductDetail } from './navigation'
import { createRowActions } from './rowActions'

export type ProductPanel = ReturnType<typeof createProductPanel>

/** The sheet of products: where managers stock the live and choose what is on screen, and viewers shop. */
export function createProductPanel(context: LiveProductShopContext, card: ProductCard) {
  const { room, checkIsLiveManager: isManager } = context
  const state = shallowReactive({ open: false, mode: 'package' as ManageListPanelMode, title: '' })
  const lists = createManageLists(context)
  // `isManageRowOnScreen` is hoisted, but it reads `onScreenIds`, which is only set below. It may
  // therefore be called when an action runs, not while the actions are being created.
  const actions = createRowActions(room, lists, isManageRowOnScreen)

  // Ids are compared as text, so a row with id 7 matches the card's '7'. This is how a package row
  // without a flag of its own is recognised as on screen.
  const onScreenIds = computed(() => {
    const flagged = lists.live.rows.filter((row) => row.up_screen).map((row) => firstText(row.id))
    return new Set([card.state.productShowInfo?.product_id, ...flagged])
  })

  function isManageRowOnScreen(row: ManageListRow): boolean {
    return row.up_screen || onScreenIds.value.has(firstText(row.id))
  }

  function buttonsOf(row: ManageListRow) {
    if (state.mode === 'live') return isManager() ? liveButtons(row) : viewerButtons(row)
    return isManager() ? shelfButtons(row, isManageRowOnScreen(row)) : []
  }

  function openManageListPanel(mode: ManageListPanelMode) {
    const liveTitle = isManager() ? '直播商品管理' : '直播商品'
    Object.assign(state, { open: true, mode, title: mode === 'live' ? liveTitle : '商品管理' })
    return lists[mode].load('')
  }

  // Covers and purchases are open to everybody and come before the manager check; the remaining
  // actions change the live and stop there for a viewer.
  function onManageListAction(action: ManageListAction, row: ManageListRow) {
    if (action === 'cover') return navigateCivilianProductDetail(row.id, state.mode === 'live' ? room.liveId : '')
    if (action === 'grab') return grabProduct(room, row.id)
    if (!isManager()) return
    return action === 'shelf' ? actions.submitPackageShelfToggle(row) : actions.runLiveAction(action, row)
  }

  function handleLiveQuoteListRefresh(signal: NonNullable<LiveChatRow['liveQuoteListRefresh']>) {
    // A closed panel can skip the signal, because opening it loads the list anyway.
    if (!room.liveId || !state.open) return
    const concernsOpenList = state.mode === 'live' ? signal.refreshLive : signal.refreshPackage && isManager()
    if (concernsOpenList) void lists[state.mode].load()
  }

  return {
    state,
    lists,
    isManager,
    buttonsOf,
    openManageListPanel,
    closeManageListPanel: () => void (state.open = false),
    onManageListAction,
    handleLiveQuoteListRefresh,
  }
}
