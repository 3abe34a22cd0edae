/*
 * Decides where a questionnaire link leads. With a quote id it goes through a broadcast's role
 * check and quote requests, otherwise it loads the table by its id, and either path may end with a
 * table, a redirect or nothing to show. `outcome` holds what the page shows without a table, and
 * `load` resets its notice and error at each start. The id of an unfinished table waits in storage
 * until `forgetTable` removes it.
 */
import { reactive } from 'vue'
import type { Id } from '@/api/types/common'
import type { ShareTableInfo } from '@/api/types/share'
import { apiRequest } from '@/common/request'
import { isSignedIn } from '@/common/signIn'
import { useLeave } from '@/composables/useLeave'
import { useResourceOnce } from '@/composables/useResource'
import { useSignInFirst } from '@/features/account/session/useSignInFirst'
import { CUSTOMER_ORDER_PATH } from '@/features/orders/medicineOrders/paths'
import { SalesPath } from '@/features/sales/paths'
import { PACKAGE_DETAIL_PATH } from '@/features/shop/medicines/routes'
import { emit } from '@/platform/events'
import { alert } from '@/platform/feedback'
import { redirectTo } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { ApiError, failureText, hasCode, isRefusal } from '@/utils/failure'
import { asNumber, type LooseRecord } from '@/utils/loose'
import { maskPhone } from '@/utils/phone'

export type UserQuestionnaireQuery = Partial<
  Record<
    | 'table_id'
    | 'scene'
    | 'modeType'
    | 'newShare'
    | 'quote_id'
    | 'student'
    | 'phone_user_id'
    | 'managerPhone'
    | 'skill_group_id'
    | 'external_id'
    | 'canModified',
    string
  >
>

const NOT_FOR_THIS_ACCOUNT = 400111
const NOTHING = '暂无数据'
const LINK_EXPIRED = '分享链接已失效'

export const isReview = (query: UserQuestionnaireQuery) => query.modeType === '1'

/**
 * A link without the parameter allows changes. With it, only the exact text 'true' does, so '1' or
 * an empty text gives false.
 */
export const canModify = ({ canModified = 'true' }: UserQuestionnaireQuery) => canModified === 'true'

/** Stops the home page from reminding the customer of the unfinished table. */
export function forgetTable() {
  storage.remove('table_id')
  emit('clear_tableId')
}

/**
 * A reply without an id becomes an ApiError. For a table loaded by its id, `showError` then shows
 * it just like a failed request.
 */
function withId(info?: ShareTableInfo | null) {
  if (!info?.id) throw new ApiError('数据不存在', { msg: '数据不存在' })
  return info
}

/** Loads the table that the link names, or has one made for a broadcast's package, or leads on to another page. */
export function useTableEntry(query: UserQuestionnaireQuery) {
  // `scene` wins where a link has both. A falsy number means that there is no table to load.
  const tableId = asNumber(query.scene ?? query.table_id)
  const review = isReview(query)
  const entry = review ? 'getShareTableInfoPower' : 'getShareTableInfo'
  const page = useLeave()
  /** What the page shows when it has no table to show. */
  const outcome = reactive({
    error: undefined as
      { title: string; message: string; additionalInfo: LooseRecord; onRetry?: () => unknown } | undefined,
    notice: isSignedIn() ? NOTHING : '请先登录',
    /** The picture by which a viewer without permission reaches customer service. */
    serviceCode: undefined as string | undefined,
  })

  // Any modeType, even an empty one, clears the stored id; only a link without it stores its own.
  if (query.modeType !== undefined) forgetTable()
  else if (tableId) storage.set('table_id', tableId)

  // The notice is set even if the user has gone on to another page, where the alert is held back.
  function tell(notice: string) {
    outcome.notice = notice
    if (page.isOnTop()) void alert({ content: notice })
  }

  // Resolves the failed load with undefined, which `loadTable` takes as having no table, so no
  // redirect follows. Errors other than ApiError are thrown on. A table meant for another account
  // is also forgotten and offers no retry.
  function showError(error: unknown) {
    if (!(error instanceof ApiError)) throw error
    const additionalInfo = { 表格Id: tableId, 页面: '健康信息采集表' }
    if (hasCode(error, NOT_FOR_THIS_ACCOUNT)) {
      const account = review && query.managerPhone ? ` 请使用账号${maskPhone(query.managerPhone)}登录后扫码` : ''
      outcome.error = { title: failureText(error, LINK_EXPIRED) + account, message: `${entry}接口`, additionalInfo }
      forgetTable()
    } else {
      const message = `${entry}接口：${failureText(error, '网络异常')}`
      outcome.error = { title: '抱歉系统出了个小差~', message, additionalInfo, onRetry: () => table.load() }
    }
    return undefined
  }

  // Without an order id no request is made, and the customer reads that the link has expired, as
  // they do when no order comes back. A refusal is told in words; other errors are thrown on.
  async function leaveExpired(id?: Id) {
    try {
      const order = id && (await apiRequest('getOrderDetail', { id, noMessage: true })).data
      await (order ? page.now(() => redirectTo(CUSTOMER_ORDER_PATH, { id })) : tell(LINK_EXPIRED))
    } catch (error) {
      if (!isRefusal(error)) throw error
      tell(failureText(error, LINK_EXPIRED))
    }
  }

  async function loadTable() {
    // A reply with `is_customer` false may lack an id, since it only serves to choose a redirect
    // or notice below. If the flag is missing, the id is still required.
    const info = await apiRequest(entry, { id: tableId, noMessageFor: [NOT_FOR_THIS_ACCOUNT] })
      .then(({ data }) => (review || data?.is_customer !== false ? withId(data) : data))
      .catch(showError)
    // A reviewer gets the table whatever its status. Anyone else keeps it only as its customer and
    // before it expires; otherwise the load ends without a table.
    if (!info || review || (info.is_customer && info.status !== 'expired')) return info

    forgetTable()
    if (info.is_customer) await leaveExpired(info.order_id)
    else if (info.task_id) await page.now(() => redirectTo(SalesPath.taskLog, { id: info.task_id }))
    else if (info.task_id === 0) tell('此订单已被转接')
  }

  async function loadLiveTable(quote_id: Id) {
    const live_id = storage.get('live_id') ?? ''
    const source = { sharer_id: storage.get('live_sharer_id') ?? '', code_id: storage.get('live_scene_user') ?? '' }
    const role = await apiRequest('getLiveRole', { ...source, live_id, noMessage: true }).catch(
      async (error: unknown) => {
        if (!isRefusal(error)) throw error
        await page.now(() => alert({ content: failureText(error, '您没有权限') }))
        await page.now()
        // Thrown again so that the quote is not requested for a viewer whose role was refused.
        throw error
      },
    )
    // Even without a picture this sets '', which still differs from the undefined that `outcome`
    // starts with.
    if (!role.data?.is_perm) return void (outcome.serviceCode = role.data?.qr_code ?? '')

    // A table is made if either flag is set. With neither, the viewer goes on to the package's own
    // page and the load yields no table.
    const { has_rx, make_recipe, medicine_set_id } = (await apiRequest('getLiveQuoteDetail', { quote_id })).data ?? {}
    if (has_rx || make_recipe) return withId((await apiRequest('getLiveQuote', { quote_id, live_id })).data)
    await page.now(() => redirectTo(PACKAGE_DETAIL_PATH, { id: quote_id, medicine_set_id, live_id }))
  }

  async function load() {
    Object.assign(outcome, { notice: NOTHING, error: undefined })
    if (query.quote_id) return loadLiveTable(query.quote_id)
    return tableId ? loadTable() : undefined
  }

  // Loading is left to the callback below, which skips it when a table is already there.
  const table = useResourceOnce(load, { immediate: false })
  return { table, outcome, ...useSignInFirst(() => table.data || table.load()) }
}
